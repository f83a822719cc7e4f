/*
 * Builds the widgets of another legion's window and fills them from the state that the rest of the
 * class holds. Build runs once to create the tabs, the fact strip and the buttons. On a refresh,
 * ShowClan writes the facts, ShowOffer sets the two buttons from the JoinOffer, and ShowLists
 * fills both tabs from _memberInfos and _clanWarResults. These methods only display; requests
 * start in the routines which the buttons run.
 */
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

public sealed partial class LegionWindow
{
    private readonly LegionBanner _banner = new() { Anchor = Anchor.TopLeft, Position = new(60, -84), Size = new(420, 620) };
    private readonly RowList<LegionMemberRow> _members = new(static () => new LegionMemberRow(), new VerticalLayout { Spacing = 8 });
    private readonly RowList<ClanWarCellView> _wars = new(static () => new ClanWarCellView(), new VerticalLayout { Spacing = 9 });
    private readonly Label _noWars = new(Texts.NotFoughtYet, Look.Note) { Anchor = Anchor.Fill, Align = Anchor.Centre, Active = false };
    /// <summary>
    /// Markup is off because the text comes from the legion's description and must appear
    /// literally.
    /// </summary>
    private readonly Label _description = new(Look.Strong with { Size = 25 }) { Size = new(430, 110), HasMarkup = false };
    private readonly Fact _count = new(Texts.Members, isNumberFirst: true) { Width = 140 };
    private readonly Fact _score = new(Texts.Medals, isNumberFirst: true) { Width = 110 };
    private readonly Fact _type = new(Texts.WhoMayCome, isNumberFirst: true) { Width = 250 };
    private readonly Fact _rank = new(Texts.FromRank, isNumberFirst: true) { Width = 230 };
    private readonly SmallButton _decline = new(Texts.NoThankYou, Look.Quiet) { Active = false };
    private readonly MainButton _join = new(Texts.Join);
    /// <summary>
    /// Null until Build has run, because the tabs need the lists as content; Init sets the open tab
    /// and so depends on it.
    /// </summary>
    private TabBar _tabs = null!;

    protected override void Build()
    {
        _tabs = TabBar.OfWords(
            new Tab(Texts.Members, Scroll(_members)),
            new Tab(Texts.Wars, new Widget { Anchor = Anchor.Fill, Children = [Scroll(_wars), _noWars] }));
        (_tabs.Anchor, _tabs.Position) = (Anchor.TopLeft, new(38, -16));
        _tabs.Pages.Margins = new(24, 98, 14, 20);
        // Fixed here, unlike the action of _join, which ShowOffer replaces with the offer.
        _decline.Run = () => AnswerInvitation(isComing: false);
        Children =
        [
            _banner,
            new ScreenBar(this, Texts.Legion),
            new Panel(Look.MarkedPlate)
            {
                Anchor = Anchor.TopRight, Position = new(-40, -132), Size = new(750, 716), Children = [_tabs.Pages, _tabs],
            },
            new Panel(Look.Plate)
            {
                Anchor = Anchor.BottomEdge, Margins = new(40, 0, 524, 40), Height = 160,
                Components = { new HorizontalLayout { Padding = new(34, 0), Spacing = 24, Align = Anchor.Left, Stretch = false } },
                Children = [_description, _count, _score, _type, _rank, _decline],
            },
            _join,
        ];

        static ScrollView Scroll(Widget content) => new() { Anchor = Anchor.Fill, Content = content };
    }

    /// <summary>
    /// Tolerates missing metadata: the icon falls back to default ids, the score to 0, the rank to
    /// an empty text and the description to a muted placeholder.
    /// </summary>
    private void ShowClan(Clan clan)
    {
        var about = clan.metadata;
        _banner.Show(about?.icon?.background ?? default, about?.icon?.pattern ?? default, clan.name ?? "");
        _description.Text = about?.description is { Length: > 0 } words ? Wording.Quote(words) : Texts.NoDescription;
        _description.Color = about?.description is { Length: > 0 } ? Look.Ink : Look.Muted;
        _count.Number.Text = $"{clan.membershipCount} / {App.Clan.MaxMembers}";
        _score.Number.Value = about?.score ?? 0;
        _type.Number.Text = DescribeType(clan.clanType);
        _rank.Number.Text = App.Ranks.Get(about?.minimumRank ?? default)?.Title ?? "";
    }

    /// <summary>
    /// Derives the words from two flags of the type, open to applications and joining
    /// automatically, not from the number itself.
    /// </summary>
    internal static string DescribeType(int clanType)
    {
        var type = App.Clan.GetType(clanType);
        return App.CommonLocalizedTexts.ClanTypesKeys.Get(type.allowApplication, type.autoJoin);
    }

    private void ShowOffer(JoinOffer offer)
    {
        _join.Active = offer.How != JoinOffer.Way.None;
        // Relies on the order of JoinOffer.Way: a way that lets the player in must be declared
        // after Closed. A closed legion thus keeps a visible but dead button, while None hides it.
        _join.Interactable = offer.How > JoinOffer.Way.Closed;
        _join.Verb = offer.How == JoinOffer.Way.Ask ? Texts.AskToJoin : Texts.Join;
        _join.Style = offer.How switch
        {
            JoinOffer.Way.Invited => MainButton.Claim,
            JoinOffer.Way.Closed => MainButton.Resting,
            _ => MainButton.Amber,
        };
        _join.Note = offer.Note;
        // For an invited player the same button accepts the invitation, and _decline appears
        // beside it; otherwise it applies for membership.
        _join.Run = offer.How == JoinOffer.Way.Invited ? () => AnswerInvitation(isComing: true) : JoinClanPressed;
        _decline.Active = offer.How == JoinOffer.Way.Invited;
    }

    private void ShowLists()
    {
        _members.Show(_memberInfos, static (row, member) => row.Show(member));
        var wars = _clanWarResults?.clanWarBattles ?? [];
        _wars.Show(wars, static (row, war) => row.Setup(war));
        // Null results mean that no answer has come yet, so the note stays hidden; only an answer
        // with zero wars shows it.
        _noWars.Active = _clanWarResults != null && wars.Count == 0;
    }
}
