/*
 * Lets the player find a legion by suggestion or by name, or found one. OnFrame requests
 * suggestions until an answer arrives; the first three hang as banners and the rest fill the list.
 * A search replaces those rows but leaves the banners, and clearing the search field brings the
 * suggested rows back. _shown holds the rows now in the list, while _suggested keeps the
 * suggestions for later. Banners and rows both open a legion through LookAt.
 */
using System.Collections;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Search for a legion. The first three suggestions are banners, the others rows.</summary>
public sealed class SearchLegionPage : ProfileWidget, IRowSource
{
    private const int SuggestedAtOnce = 10;
    /// <summary>
    /// Of ten suggestions three become banners and seven rows. Hang indexes _banners up to this
    /// number, so _places needs at least as many entries.
    /// </summary>
    private const int Banners = 3;

    /// <summary>Seconds until failed suggestions are requested again.</summary>
    private const float RetryTime = 2;

    /// <summary>Left edge and width of the banners; the first one is in the middle.</summary>
    private static readonly (float Left, float Width)[] _places = [(332, 338), (40, 280), (682, 280)];
    private static readonly PanelStyle _rodStyle = new(new(0x5A4433), new Color(0x2E221A)) { Radius = 7, Shadow = 10, ShadowDrop = 5 };

    /// <summary>
    /// Built in the order of _places, so the best suggestion gets the wide middle place and the
    /// next two go left and right of it.
    /// </summary>
    private readonly Hanging[] _banners = [.. _places.Select(static place => new Hanging(place.Left, place.Width))];
    private readonly InputField _term = new(Texts.NameOfLegion)
    {
        Anchor = Anchor.TopEdge, Margins = new(1000, 196, 220, 0), Height = 76, Limit = 20,
    };
    private readonly WaitButton _search = new(Texts.Search) { Anchor = Anchor.TopRight, Position = new(-40, -196), Size = new(166, 76) };
    private readonly RecyclingList _list;
    private readonly Panel _founding;
    private readonly PriceButton _found = new(Texts.FoundLegion, Look.Plain)
    {
        Anchor = Anchor.Right, Position = new(-30, 0), Size = new(352, 92),
    };
    private readonly EmptyNote _nobody;
    /// <summary>
    /// Null means that a request is due; an empty list means that one is running or brought
    /// nothing. OnFrame depends on the difference.
    /// </summary>
    private List<ClanItem.ClanInfo>? _suggested;
    private List<ClanItem.ClanInfo> _shown = [];
    private bool _isSearching;
    /// <summary>
    /// Earliest unscaled time for the next request. It starts at 0, so the first frame may ask at
    /// once.
    /// </summary>
    private double _nextRequest;

    /// <summary>True once the banners are shown.</summary>
    private bool _isHung;

    public SearchLegionPage()
    {
        Anchor = Anchor.Fill;
        Children =
        [
            .. _banners,
            new Panel(_rodStyle) { Anchor = Anchor.TopLeft, Position = new(32, -194), Size = new(940, 15), StopsPointer = false },
            _founding = new Panel(Look.Plate)
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(922, 160), Children =
                [
                    new Label(Texts.RatherLead, Look.Heading) { Anchor = Anchor.TopLeft, Position = new(32, -36), Wraps = false },
                    new Label(Texts.YourColours, Look.Note)
                    {
                        Anchor = Anchor.TopLeft, Position = new(32, -84), Size = new(490, 36), Wraps = false,
                    },
                    _found,
                ],
            },
            _term, _search,
            _list = new RecyclingList(this) { Anchor = Anchor.Fill, Margins = new(1000, 302, 40, 20), Spacing = 10 },
            _nobody = new EmptyNote(Texts.NobodyOfThatName, Texts.FoundIt, () => CreateLegion.Open(_term.Text.Trim()))
            {
                Anchor = Anchor.TopEdge, Margins = new(1000, 380, 40, 0), Active = false,
            },
        ];
        _search.Run = SearchClan;
        _found.Clicked = static () => CreateLegion.Open();
        // Enter goes through the button, so it takes the same route as a click.
        _term.Submitted = _ => _search.Click();
        _term.Changed = TermChanged;
    }

    /// <summary>True when the tutorial has opened the page; for analytics.</summary>
    public bool FromTutorial { get; set; }

    /// <summary>True while the rows are suggestions instead of search results.</summary>
    public bool SuggestedClans { get; private set; }

    int IRowSource.RowCount => _shown.Count;

    float IRowSource.GetRowHeight(int index) => 112;

    Widget IRowSource.GetRow(RecyclingList list, int index)
    {
        var row = list.Take<ClanItem>();
        // SuggestedClans is read at the click, not when the row is built.
        row.SetUp(_shown[index], legion => LookAt(legion, SuggestedClans));
        return row;
    }

    /// <summary>Shows the suggestions again, with an empty search field. On the way back from a legion nothing changes.</summary>
    protected override void OnEnabled()
    {
        // A legion window that is being dismissed means that the player is coming back, so the
        // search term and rows stay.
        if (App.ScreenManager?.Take<LegionWindow>() is { Dismissing: true })
        {
            // Suggestions may have arrived while the page was hidden; this hangs them, and does
            // nothing if the banners already hang.
            Hang();
            return;
        }
        _term.Text = "";
        // Without this reset Hang would return early and leave the banners rolled up.
        _isHung = false;
        foreach (var banner in _banners)
            banner.Cloth.RollUp();
        if (_suggested != null)
            ShowSuggested();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _founding.Active = !profile.HasClan;
        var isAllowed = profile.PlayerLevel.Level >= App.Clan.MinLevelToCreateClan;
        (_found.Interactable, _found.Note) = (isAllowed, isAllowed ? "" : Texts.FromLevel.GetLocalized($"{App.Clan.MinLevelToCreateClan}"));
        // The button in the note about an empty search also founds a legion, so it follows the
        // same conditions. The search includes inactive widgets because the note is usually hidden
        // at this point.
        _nobody.GetBelow<Button>(inactive: true)!.Active = _founding.Active && isAllowed;
        _list.Refresh();
    }

    /// <summary>Lengthens the banners in a tall window.</summary>
    protected override void OnResized()
    {
        // Starts from UsualHeight, so repeated resizing does not add up. A page 100 units taller
        // than the reference turns a banner of 594 into one of 694.
        foreach (var banner in _banners)
            banner.Height = banner.UsualHeight + (Height - Canvas.Reference.Y);
    }

    protected override void OnFrame()
    {
        if (_suggested == null && Clock.UnscaledTime >= _nextRequest)
            AskForSuggestions();
        // Uses the trimmed length, so spaces alone never enable the button.
        var canSearch = _term.Text.Trim().Length >= ClanData.MinTermLength && !_isSearching;
        if (_search.Interactable != canSearch)
            _search.Interactable = canSearch;
    }

    private void AskForSuggestions()
    {
        // Marks the request as running; with null left here, OnFrame would send another one in the
        // next frame.
        _suggested = [];
        App.GetSuggestedClans(0, SuggestedAtOnce).Then(answer =>
        {
            Analytics.GetClansSuggestion(FromTutorial);
            // Leaves out the player's own legion, so ten answers may yield only nine entries. A
            // missing list counts as empty.
            ShowSuggested([.. (answer!.clans ?? []).Where(static clan => clan.publicId != App.UserProfile?.ClanId)
                .Select(static clan => ClanItem.ClanInfo.Of(clan.publicId, clan.name, clan.membershipCount, clan.metadata))]);
        }).OnFinished((Task request) =>
        {
            // Back to null, so that OnFrame asks again after RetryTime.
            if (!request.Valid)
                (_suggested, _nextRequest) = (null, Clock.UnscaledTime + RetryTime);
        });
    }

    /// <summary>
    /// Replaces the suggestions and lets the banners hang anew. On a hidden page the list is only
    /// stored, and OnEnabled shows it later.
    /// </summary>
    public void ShowSuggested(List<ClanItem.ClanInfo> legions)
    {
        (_suggested, _isHung) = (legions, false);
        if (!this.Exists() || !ActiveInScene)
            return;
        // A search that has begun keeps its rows; the best suggestions appear as banners anyway.
        if (_term.Text.Length == 0)
            ShowSuggested();
        else
            Hang();
    }

    /// <summary>Shows the first suggestions as banners and the others as rows.</summary>
    private void ShowSuggested()
    {
        // Hang comes first and is harmless to repeat. With two suggestions both become banners,
        // Skip yields no rows, and SuggestedClans is still true.
        Hang();
        SuggestedClans = _suggested!.Count > 0;
        Show([.. _suggested.Skip(Banners)]);
    }

    private void Hang()
    {
        if (_isHung || _suggested == null)
            return;
        // Stays false for an empty list, so a later call can still hang real suggestions.
        _isHung = _suggested.Count > 0;
        // Missing entries arrive as null and empty their banner. The delays of 0, 0.12 and 0.24
        // make the banners unroll one after another.
        for (var i = 0; i < Banners; i++)
            _banners[i].Show(_suggested.ElementAtOrDefault(i), 0.12f * i, legion => LookAt(legion, isSuggested: true));
    }

    private void Show(List<ClanItem.ClanInfo> legions, bool isNobody = false)
    {
        _shown = legions;
        (_nobody.Active, _list.Alpha) = (isNobody, 1);
        _list.Reload(0);
    }

    private void TermChanged(string term)
    {
        // While a search runs nothing changes here; SearchClansTask calls this again when its
        // answer is in.
        if (term.Length == 0 && ActiveInScene && _suggested != null && !_isSearching)
            ShowSuggested();
    }

    /// <summary>
    /// Checks again what the button already shows, because OnFrame updates the button only once a
    /// frame. Null means that there is nothing to wait for.
    /// </summary>
    private IEnumerator? SearchClan() =>
        _isSearching || _term.Text.Trim().Length < ClanData.MinTermLength ? null : SearchClansTask(_term.Text);

    private IEnumerator SearchClansTask(string term)
    {
        (_isSearching, _nobody.Active, _list.Alpha) = (true, false, 0.4f);
        var answer = App.SearchClans(term);
        yield return answer;
        // Reset before the answer is examined, so a failed request does not block further
        // searches.
        _isSearching = false;
        if (!this.Exists())
            yield break;
        // Undoes the dimming before the early exit below, which may leave the list untouched.
        _list.Alpha = 1;
        // The player may have cleared the search field meanwhile.
        if (_term.Text.Length == 0)
        {
            TermChanged("");
            yield break;
        }
        var found = (answer.Demand()!.clans ?? []).ConvertAll(
            static clan => ClanItem.ClanInfo.Of(clan.clanId, clan.name, clan.membershipCount, clan.metadata));
        // Must be false before a row is clicked, or the click would count as one on a suggestion.
        SuggestedClans = false;
        Show(found, found.Count == 0);
    }

    /// <summary>
    /// The callback is handed to the window and runs only if the player asks to join there, so
    /// merely looking at a suggestion is not reported.
    /// </summary>
    private IEnumerator? LookAt(ClanItem.ClanInfo legion, bool isSuggested) => LegionWindow.Open(
        legion.PublicId, isSuggested ? () => Analytics.TryiedToJoinClanOnSuggestedClans(FromTutorial) : null);

    /// <summary>Banner of a suggested legion, with its number of members.</summary>
    private sealed class Hanging : Widget
    {
        private readonly Label _members = new(Look.Value with { Size = 32 })
        {
            Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 40), Height = 44, Align = Anchor.Centre, Wraps = false,
        };
        private readonly Label _note = new(Look.Note with { Color = Look.Good })
        {
            Anchor = Anchor.BottomEdge, Height = 36, Align = Anchor.Centre, Wraps = false,
        };
        /// <summary>
        /// Invisible button over the whole banner, so that cloth and texts react as one.
        /// </summary>
        private readonly WaitButton _press = new("", new(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Shines = false };

        public Hanging(float left, float width)
        {
            // The cloth is 1.48 times as high as wide, with 94 units below it for the two labels.
            // A width of 338 gives about 594, and 280 gives about 508.
            UsualHeight = (width * 1.48f) + 94;
            (Anchor, Position, Size) = (Anchor.TopLeft, new(left, -206), new(width, UsualHeight));
            Children = [Cloth = new LegionBanner { Anchor = Anchor.Fill, Margins = new(0, 0, 0, 94) }, _members, _note, _press];
        }

        public float UsualHeight { get; }

        public LegionBanner Cloth { get; }

        public void Show(ClanItem.ClanInfo? legion, float delay, Func<ClanItem.ClanInfo, IEnumerator?> open)
        {
            // Without a legion the texts and the button disappear, and the cloth is not unrolled.
            _members.Active = _note.Active = _press.Active = legion != null;
            if (legion == null)
                return;
            Cloth.Show(legion.Background, legion.Pattern, legion.Name);
            Cloth.Unroll(delay);
            _members.Text = $"{legion.Members} / {App.Clan.MaxMembers}";
            // Only a player without a legion and with sufficient level sees the hint.
            _note.Text = App.UserProfile is { HasClan: false } profile && profile.PlayerLevel.Level >= App.Clan.MinLevelToJoinClan
                ? Texts.YouCanJoin
                : "";
            // Replaced on each show, so a click opens the legion now on the banner.
            _press.Run = () => open(legion);
        }
    }
}
