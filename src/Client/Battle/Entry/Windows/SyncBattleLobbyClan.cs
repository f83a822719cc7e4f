/*
 * Shows one side of a clan war lobby: the clan's badge and name above a fixed number of player
 * places. Setup reads App.ClanWar afresh on each call, chooses the own or the opposing half of
 * that data by comparing clan ids, and hands each cell a player id. The cells look up names
 * themselves and hold them back when hidesNames is set, until RevealPlayers is called.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>One side of the clan war lobby: the clan and its players.</summary>
public sealed class SyncBattleLobbyClan : Panel
{
    private readonly bool _hidesNames;
    private readonly BadgeItemUI _badge = new(68) { Anchor = Anchor.TopLeft, Position = new(24, -20) };
    private readonly Label _name = new(Look.Title with { Size = 34 })
    {
        Anchor = Anchor.TopEdge, Margins = new(104, 30, 28, 0), Height = 46, Wraps = false, HasMarkup = false,
    };
    private readonly RowList<SyncBattlePlayerCell> _players = new(
        static () => new SyncBattlePlayerCell(),
        new VerticalLayout { Spacing = 10 })
    {
        Anchor = Anchor.Fill, Margins = new(24, 104, 24, 20), Count = ClanWarData.MaxPlayersPerTeam,
    };

    public SyncBattleLobbyClan(bool hidesNames) : base(Look.Plate)
    {
        _hidesNames = hidesNames;
        Children =
        [
            new Panel(new PanelStyle(hidesNames ? Look.Enemy : Look.Ally)) { Anchor = Anchor.TopEdge, Height = 6 },
            _badge, _name, _players,
        ];
    }

    public void Setup(UniqueId clanId)
    {
        if (App.ClanWar is not { } war)
            return;
        var isOwn = clanId == war.clanId;
        _name.Text = (isOwn ? war.clanName : war.opponentName) ?? "";
        _badge.UpdateBadge(isOwn ? war.clanBadgeBg : war.opponentBadgeBg, isOwn ? war.clanBadgePattern : war.opponentBadgePattern);
        var members = war.syncBattle?.lobby?.players?.Where(player => player.clanId == clanId).ToList() ?? [];
        // Goes through the places, not the members, so a place whose player has left is reset too:
        // with 2 members, rows 0 and 1 get their ids and the others UniqueId.Empty.
        for (var i = 0; i < ClanWarData.MaxPlayersPerTeam; i++)
            _players[i].Setup(members.ElementAtOrDefault(i)?.publicId ?? UniqueId.Empty, clanId, _hidesNames);
    }

    public void RevealPlayers()
    {
        foreach (var player in _players.Rows)
            player.Reveal();
    }
}
