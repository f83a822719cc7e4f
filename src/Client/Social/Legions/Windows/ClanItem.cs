/*
 * Draws one legion as a clickable row and defines the data that the row needs. ClanInfo.Of turns
 * an answer with possibly missing parts into a complete ClanInfo, and SetUp copies that into the
 * labels and the click action. Whether the player could join only affects how the row looks.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A legion in a list: badge, name, minimum rank, members and medals.</summary>
public sealed class ClanItem : WaitButton
{
    private static readonly ButtonStyle _style = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);

    private readonly BadgeItemUI _clanBadge = new(84) { Anchor = Anchor.Left, Position = new(22, 0) };
    private readonly Label _name = new(Look.Strong with { Size = 30, Weight = 700 })
    {
        // The left margin clears the badge: 22 offset + 84 width + 16 gap = 122. The right one
        // clears the member count, which reaches 262 + 150 = 412 from the right edge. Change them
        // together with those widgets.
        Anchor = Anchor.TopEdge, Margins = new(122, 16, 420, 0), Height = 42, HasMarkup = false, Wraps = false,
    };
    private readonly Label _rank = new(Look.Note with { Size = 22 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(122, 0, 420, 16), Height = 32, Wraps = false,
    };
    private readonly Fact _members = new(Texts.Members, isNumberFirst: true)
    {
        Anchor = Anchor.Right, Position = new(-262, 0), Width = 150, Align = Anchor.Right, Stretch = false,
    };
    private readonly Fact _score = new(Texts.Medals, isNumberFirst: true)
    {
        Anchor = Anchor.Right, Position = new(-76, 0), Width = 160, Align = Anchor.Right, Stretch = false,
    };

    public ClanItem() : base("", _style)
    {
        Height = 112;
        Children = [_clanBadge, _name, _rank, _members, _score, new Image(Icons.Get("next"))
        {
            Anchor = Anchor.Right, Position = new(-14, 0), Size = new(44), Color = Look.Muted, StopsPointer = false,
        }];
    }

    /// <summary><paramref name="open"/> is called by a click and returns a routine to wait for, or null.</summary>
    public void SetUp(ClanInfo info, Func<ClanInfo, IEnumerator?> open)
    {
        // Replaced at each call, so a row that is set up again opens the legion it now shows.
        Run = () => open(info);
        _clanBadge.UpdateBadge(info.Background, info.Pattern);
        (_name.Text, _members.Number.Text, _score.Number.Text) = (info.Name, $"{info.Members} / {App.Clan.MaxMembers}", $"{info.Score:N0}");
        // An unknown minimum rank gives an empty title here, and IsOpen then treats the legion as
        // having no minimum.
        _rank.Text = Texts.FromRankOf.GetLocalized(App.Ranks.Get(info.MinimumRank)?.Title ?? "");
        // Only dims the row. A full legion, or one that demands a higher rank, can still be
        // clicked.
        Alpha = info.IsOpen ? 1 : 0.55f;
    }

    /// <summary>A legion as suggested or found by the server.</summary>
    public sealed record ClanInfo(
        UniqueId PublicId, string Name, int Members, long Score, UniqueId MinimumRank, UniqueId Background, UniqueId Pattern)
    {
        /// <summary>True when the legion has room and accepts the player's rank.</summary>
        public bool IsOpen => Members < App.Clan.MaxMembers
            && (App.Ranks.Get(MinimumRank) is not { } rank || App.UserProfile is not { } player || player.Rank >= rank);

        /// <summary>
        /// Without metadata the score is 0 and the rank and badge ids are default values, so
        /// callers needn't check for null.
        /// </summary>
        public static ClanInfo Of(UniqueId id, string? name, int members, Metadata? about) =>
            new(
                id, name ?? "", members, about?.score ?? 0, about?.minimumRank ?? default, about?.icon?.background ?? default,
                about?.icon?.pattern ?? default);
    }
}
