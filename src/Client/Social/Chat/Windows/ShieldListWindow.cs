/*
 * Shows the blocked players with their number and the limit. InstantShieldItem fills the window at
 * each opening, and each row calls it again after an unblocking, so the rows, the note and the
 * count come from the same list.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>List of the players who are blocked.</summary>
public sealed class ShieldListWindow : Window
{
    private Label _shieldPlayerNumber = null!;
    private EmptyNote _nobody = null!;
    private RowList<ShieldListItem> _shieldListContent = null!;

    public override void Show()
    {
        base.Show();
        InstantShieldItem();
    }

    protected override void Build() => Children =
    [
        new WindowFrame(
            this,
            Texts.Blocked,
            _shieldPlayerNumber = new Label(Look.Value) { Align = Anchor.Right, Wraps = false },
            _nobody = new EmptyNote(Texts.NobodyBlocked),
            _shieldListContent = new RowList<ShieldListItem>(() => new ShieldListItem { Removed = InstantShieldItem })),
    ];

    /// <summary>
    /// Sets every value in both directions, since the widgets are kept: after an unblocking, the
    /// count has to turn from the warning colour back to white.
    /// </summary>
    private void InstantShieldItem()
    {
        var blocked = Host.Get<ShieldList>();
        _shieldListContent.Show(blocked.Players, static (row, player) => row.Init(player));
        _nobody.Active = blocked.Players.Count == 0;
        _shieldPlayerNumber.Text = Texts.BlockedCount.GetLocalized($"{blocked.Players.Count}", $"{ShieldList.MaxPlayers}");
        _shieldPlayerNumber.Color = blocked.IsFull ? Look.Bad : Color.White;
    }
}
