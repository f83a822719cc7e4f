/*
 * Builds the data for a list of war contributions and shows one member of it per cell. OfWar
 * merges the contributions of both legions into one sorted list, in which each entry carries its
 * legion's id, name and badge. The constructor arranges the widgets once, and Setup then writes an
 * entry into them. Setup sets each property that depends on the entry, so a cell can be given
 * another member at any time. ClanWarResultsPopUp uses the same list, without cells, to pick the
 * tanks it parades.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Players.Windows;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A member of either legion in a war, with the contribution. A click opens the player's profile.</summary>
public sealed class ClanWarMemberCell : WaitButton
{
    private static readonly ButtonStyle _others = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _self = new(
        new(new Color(0x2E2A1B), new Color(0x1D1B14)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold.Fade(0.7f) }, Look.Gold);

    private readonly Panel _side = new(new PanelStyle(Look.Ally)) { Anchor = Anchor.LeftEdge, Width = 6, StopsPointer = false };
    private readonly Label _id = new(Look.Strong with { Color = Look.Muted })
    {
        Anchor = Anchor.Left, Position = new(20, 0), Size = new(50, 40), Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _rank = new() { Anchor = Anchor.Left, Position = new(84, 0), Size = new(44), StopsPointer = false };
    private readonly Image _flag = new() { Anchor = Anchor.Left, Position = new(146, 0), Size = new(36, 24), StopsPointer = false };
    private readonly Label _name = new(Look.Strong)
    {
        Anchor = Anchor.Left, Position = new(200, 0), Size = new(420, 40), HasMarkup = false, Wraps = false,
    };
    private readonly BadgeItemUI _clanBadge = new(36) { Anchor = Anchor.Left, Position = new(636, 0) };
    private readonly Label _clanName = new(Look.Note with { Size = 22 })
    {
        Anchor = Anchor.Left, Position = new(686, 0), Size = new(250, 36), HasMarkup = false, Wraps = false,
    };
    private readonly Meter _bar = new() { Anchor = Anchor.Left, Position = new(960, 0), Size = new(180, 8) };
    private readonly Label _score = new(Look.Value)
    {
        Anchor = Anchor.Right, Position = new(-24, 0), Size = new(96, 40), Align = Anchor.Right, Wraps = false,
    };
    /// <summary>
    /// Shares the right edge with the score. Setup activates one of the two, depending on the
    /// member's timeout.
    /// </summary>
    private readonly Label _waitingForNextWarLabel = new(Texts.FromNextWarOn, Look.Note with { Size = 22 })
    {
        Anchor = Anchor.Right, Position = new(-24, 0), Size = new(310, 36), Align = Anchor.Right, Wraps = false,
    };

    public ClanWarMemberCell() : base("", _others)
    {
        Height = 63;
        Children = [_side, _id, _rank, _flag, _name, _clanBadge, _clanName, _bar, _score, _waitingForNextWarLabel];
    }

    /// <summary>The bar shows the contribution relative to <paramref name="most"/>. Members without any are dimmed.</summary>
    public void Setup(ClanWarMemberEntry entry, int position, long most)
    {
        // The caller passes the largest contribution as the scale of the bar: 250 of 1000 fills a
        // quarter. A scale of 0 is raised to 1 below, so a war without contributions gives 0 and
        // not NaN.
        var member = entry.Member;
        // The side is decided by the legion's id. Without a profile or a war the comparison is
        // with null and fails, so the member then counts as another player or as an enemy.
        var (isSelf, isOwn) = (member.publicId == App.UserProfile?.PublicId, entry.ClanId == App.ClanWar?.clanId);
        Run = () => UserProfileWindow.Open(member.publicId);
        // Has to be set before the name and the score, which take their colour from Style.Text.
        Style = isSelf ? _self : _others;
        (_side.Style, _bar.Color) = (new PanelStyle(isOwn ? Look.Ally : Look.Enemy), isOwn ? Look.Ally : Look.Enemy);
        (_id.Text, _name.Text, _name.Color) = ($"{position}", member.name ?? "", Style.Text);
        (_rank.Picture, _flag.Picture) =
            (App.Ranks.Get(member.rankId)?.Sprite, (App.Flags.Get(member.countryFlagId ?? default) ?? App.Flags[0]).Sprite);
        _clanBadge.UpdateBadge(entry.ClanBadgeBg, entry.ClanBadgePattern);
        _clanName.Text = entry.ClanName;
        (_score.Active, _bar.Active, _waitingForNextWarLabel.Active) = (!member.timeout, !member.timeout, member.timeout);
        (_score.Text, _bar.Value) = ($"{member.contribution:N0}", (float)member.contribution / Math.Max(1, most));
        // A contribution of 0 mutes just the number; the whole cell is dimmed by the timeout
        // below.
        _score.Color = member.contribution < 1 ? Look.Muted : Style.Text;
        Alpha = member.timeout ? 0.6f : 1;
    }

    /// <summary>A member of either legion with the legion's name and badge.</summary>
    public sealed record ClanWarMemberEntry(
        ClanWarContribution Member, UniqueId ClanBadgeBg, UniqueId ClanBadgePattern, string ClanName, UniqueId ClanId)
    {
        /// <summary>Members of both legions by contribution, highest first. Those who joined during the war come last.</summary>
        public static List<ClanWarMemberEntry> OfWar()
        {
            if (App.ClanWar is not { } war)
                return [];
            // False sorts before true, so members with a timeout go last whatever they
            // contributed: 50, 80 and a timed-out 90 become 80, 50, 90. The sort is stable, so on
            // equal contributions the own legion stays first.
            return
            [
                .. Of(war.clanId, war.clanBadgeBg, war.clanBadgePattern, war.clanName)
                    .Concat(Of(war.opponentId, war.opponentBadgeBg, war.opponentBadgePattern, war.opponentName))
                    .OrderBy(static entry => entry.Member.timeout).ThenByDescending(static entry => entry.Member.contribution),
            ];
        }

        /// <summary>
        /// A legion without fetched contributions gives an empty sequence, so the other legion is
        /// still listed.
        /// </summary>
        private static IEnumerable<ClanWarMemberEntry> Of(UniqueId clan, UniqueId background, UniqueId pattern, string? name) =>
            (App.ClanWarContributionsDict.GetValueOrDefault(clan)?.contributions ?? [])
                .Select(member => new ClanWarMemberEntry(member, background, pattern, name ?? "", clan));
    }
}
