using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>What the server keeps about the player, in its own words.</summary>
public sealed class PlayerStoredDataWindow : Window
{
    private Label _content = null!;

    public void Setup(string content) => _content.Text = content;

    protected override void Build() =>
        Children =
        [
            new WindowFrame(
                this, Texts.MyData, _content = new Label(Look.Small with { Color = Look.Ink }) { HasMarkup = false }) { Width = 1200 },
        ];
}
