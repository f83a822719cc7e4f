/*
 * Window with a text of the bytes loaded and a bar below it. Show clears what an earlier download
 * left behind, then the caller reports each step through UpdateProgress. The dimmed background is
 * separate: it starts disabled and changes only through DownloadRequired.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Shows the progress of a download.</summary>
public sealed class DownloadWindow : Window
{
    private Image _bg = null!;
    private Label _downloadStatus = null!;
    private Gauge _progressBar = null!;

    public DownloadWindow() => LeavesGroundFree = true;

    public override void Show()
    {
        base.Show();
        StopRoutines();
        UpdateProgress(0, 0);
    }

    public void UpdateProgress(long downloaded, long toDownload)
    {
        _downloadStatus.Text = Utils.FormatBytes(downloaded, toDownload);
        // A total below 1 fills the bar instead of dividing by zero, so the (0, 0) from Show gives
        // a full bar until the first real report. The cast to double keeps the fraction: 50 of 200
        // gives 0.25, where a division of longs gives 0.
        _progressBar.Value = toDownload < 1 ? 1 : (float)((double)downloaded / toDownload);
    }

    /// <summary>Dims the background while the player has to wait for the download.</summary>
    public void DownloadRequired(bool required) => _bg.Enabled = required;

    protected override void Build()
    {
        Components.Add(_bg = new Image { Color = Look.Dim, Enabled = false });
        Children =
        [
            new Panel(Look.MarkedPlate)
            {
                Anchor = Anchor.Bottom, Position = new(0, 200), Size = new(640, 110), Children =
                [
                    _downloadStatus = new Label(Look.Strong) { Anchor = Anchor.Top, Position = new(0, -18) },
                    _progressBar = new Gauge { Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 26), Height = 16 },
                ],
            },
        ];
    }
}
