/*
 * Shows one place in the lobby as free, taken by a hidden player, or taken by a named one. Setup
 * resets the cell and remembers the name if the clan's contributions list the player; Reveal
 * writes that name later. Each Setup hides the name again, so a hidden cell needs another Reveal
 * after it.
 */
using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Social.Legions;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>A player's place in the lobby. For opponents only the rank is visible until <see cref="Reveal"/>.</summary>
public sealed class SyncBattlePlayerCell : Panel
{
    private const string Hidden = "???";

    private static readonly PanelStyle _set = new(Look.Night.Fade(0.92f)) { Cut = 6 };
    private static readonly PanelStyle _notSet = new(Look.Night.Fade(0.4f)) { Cut = 6, Border = 2, BorderColor = Look.Line };

    private readonly Label _name = new(Look.Strong with { Size = 26, Weight = 700 })
    {
        Anchor = Anchor.Fill, Margins = new(100, 0, 20, 0), Align = Anchor.Left, Wraps = false, HasMarkup = false,
    };
    private readonly Image _badge = new() { Anchor = Anchor.Left, Position = new(22, 0), Size = new(56), StopsPointer = false };
    private string? _playerName;

    public SyncBattlePlayerCell() : base(_notSet) => (Size, Children) = (new(712, 86), [_name, _badge]);

    public void Setup(UniqueId playerId, UniqueId clanId, bool hideIdentity)
    {
        var isSet = playerId != UniqueId.Empty;
        (Style, _name.Text, _name.Alpha, _playerName) = (isSet ? _set : _notSet, isSet ? Hidden : Texts.FreePlace, isSet ? 1 : 0.5f, null);
        _badge.Active = false;
        // The clan or the player may be missing here. A taken place then keeps "???" without a
        // badge, and Reveal does nothing, since _playerName is still null.
        if (App.ClanWarContributionsDict.GetValueOrDefault(
            clanId)?.contributions?.Find(known => known.publicId == playerId) is not { } player)
            return;
        (_playerName, _badge.Picture, _badge.Active) = (player.name, (App.Ranks.Get(player.rankId) ?? App.Ranks[0]).Sprite, true);
        if (!hideIdentity)
            Reveal();
    }

    public void Reveal()
    {
        if (_playerName != null)
            _name.Text = _playerName;
    }
}
