/*
 * Builds the legion page and fills its fixed parts. The constructor creates the whole tree once,
 * for players with a legion as well as for those without; ShowClan fills the parts for the first
 * case and ShowWaysIn those for the second. _unit and _wayToPeople lie directly on the page,
 * outside the panels of either case, so both methods set them. ShowClan reads the open tab when it
 * runs, so a change of tab has to be followed by a refresh, which the handler of _tabs asks for.
 */
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Mail.Windows;
using Duskroll.Social.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

public sealed partial class LegionPage
{
    /// <summary>
    /// The rest can be reached through _allInvites, which appears once there are more than this.
    /// </summary>
    private const int InvitesShown = 2;

    /// <summary>Maximum number of members that leaves room for the advice on how to invite others.</summary>
    private const int MaxMembersWithLink = 3;

    private readonly WarPanel _war = new() { Anchor = Anchor.TopEdge, Margins = new(40, 192, 40, 0) };
    private readonly Label _description = new(Look.Strong with { Size = 25 })
    {
        // Markup is off, so a description is shown as it was written.
        Anchor = Anchor.TopEdge, Margins = new(28, 22, 28, 0), Height = 74, HasMarkup = false,
    };
    private readonly Label _membershipCount = MakeValue();
    private readonly Label _score = MakeValue();
    private readonly Label _type = MakeValue();
    private readonly Label _minimumRank = MakeValue();
    private readonly Image _minimumRankImage = new() { Size = new(42), StopsPointer = false };
    private readonly SmallButton _chat = new(Texts.LegionChat) { Grow = 1 };
    private readonly Button _edit = new(Look.Icon)
    {
        Size = new(Look.Touch), Children = [new Image(Icons.Get("pencil")) { Anchor = Anchor.Fill, StopsPointer = false }],
    };
    private readonly SmallButton _leave = new(Texts.Leave, Look.Quiet);
    private readonly PriceButton _find = new(Texts.FindLegion, Look.Main) { Size = new(420, 110) };
    private readonly PriceButton _found = new(Texts.FoundLegion, Look.Plain) { Size = new(420, 110) };
    /// <summary>
    /// Takes a way to make a row and a layout to stack the rows; ShowWaysIn supplies the data.
    /// </summary>
    private readonly RowList<ClanInviteItem> _invites = new(
        static () => new ClanInviteItem { Width = 1100 },
        new VerticalLayout { Spacing = 10 });
    private readonly Label _unit = new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.TopRight, Position = new(-64, -646), Size = new(200, 30), Align = Anchor.Right, Wraps = false,
    };
    private readonly SmallButton _allInvites = new(Texts.AllInvitations);
    /// <summary>
    /// The order matters: ShowClan knows the tabs by number, 0 for this war and 1 for the members.
    /// </summary>
    private readonly TabBar _tabs = TabBar.OfWords(new Tab(Texts.ThisWar), new Tab(Texts.Members), new Tab(Texts.BothLegions));
    /// <summary>
    /// Has the same margins as _list, so the two cover the same area; it starts switched off.
    /// </summary>
    private readonly ClanWarChat _warChat = new() { Margins = new(610, 694, 40, 16), Active = false };
    /// <summary>
    /// Made in the constructor because it is given the page itself, which a field initialiser
    /// cannot refer to.
    /// </summary>
    private readonly RecyclingList _list;
    private readonly AlertBadge _waiting = new();
    private readonly Label _room = new(Look.Note) { Size = new(1010, 80), Align = Anchor.Left };
    private readonly Widget _wayToPeople;
    private readonly Panel _info;
    private readonly Widget _withoutLegion;

    /// <summary>Button that searches a legion, for players without one.</summary>
    public Button Find => _find;

    public LegionPage()
    {
        (_tabs.Anchor, _tabs.Position, _tabs.Spacing, _tabs.Changed) = (Anchor.TopLeft, new(610, -628), 34, _ => Refresh());
        (_edit.Clicked, _leave.Run) = (static () => CreateLegion.Open(), LeaveClan);
        (_chat.Clicked, _allInvites.Clicked) =
            (static () => ChatWindow.Open(ChatState.Type.CLAN), static () => MailPopUp.Open(typeof(ClanInvites)));
        // Leaves room for the picture, which starts at 20 and is 36 wide: it ends at 56, and the
        // words start at 62.
        _chat.Label!.Margins = new(62, 6, 14, 6);
        _chat.Children =
        [
            new Image(Icons.Get("chat")) { Anchor = Anchor.Left, Position = new(20, 0), Size = new(36), StopsPointer = false },
            _waiting,
        ];
        _find.Clicked = static () => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.SearchLegion);
        _found.Clicked = static () => CreateLegion.Open();
        Anchor = Anchor.Fill;
        Children =
        [
            _war,
            _info = new Panel(Look.Plate)
            {
                Anchor = Anchor.TopLeft, Position = new(40, -636), Size = new(540, 404), Children =
                [
                    _description,
                    new VerticalLayout
                    {
                        Anchor = Anchor.TopEdge, Margins = new(28, 104, 28, 0), Spacing = 2,
                        Children =
                        [
                            MakeLine(Texts.Members, _membershipCount), MakeLine(Texts.Medals, _score), MakeLine(Texts.WhoMayCome, _type),
                            MakeLine(Texts.FromRank, _minimumRankImage, _minimumRank),
                        ],
                    },
                    new HorizontalLayout
                    {
                        Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 24), Height = 66, Spacing = 14, Align = Anchor.Right,
                        Stretch = false, Children = [_chat, _edit, _leave],
                    },
                ],
            },
            _tabs, _unit,
            _list = new RecyclingList(this) { Anchor = Anchor.Fill, Margins = new(610, 694, 40, 16), Spacing = 8 },
            _wayToPeople = new HorizontalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(628, 0, 40, 30), Height = 92, Spacing = 30, Align = Anchor.Left, Stretch = false,
                Children =
                [
                    _room,
                    new SmallButton(Social.Texts.Ranking)
                    {
                        Clicked = static () => LeaderboardsWindow.Open(LeaderboardsWindow.LeaderboardTabs.Weekly),
                    },
                ],
            },
            _warChat,
            _withoutLegion = new VerticalLayout
            {
                Anchor = Anchor.TopEdge, Margins = new(40, 626, 40, 0), Spacing = 20, Align = Anchor.Centre, Stretch = false, Children =
                [
                    // High enough for the guide's rings around the button below.
                    new Label(Texts.WhatLegionsDo, Look.Note with { Size = 27 }) { Size = new(1100, 88), Align = Anchor.Top },
                    new HorizontalLayout { Spacing = 24, Align = Anchor.Left, Stretch = false, Children = [_find, _found, _allInvites] },
                    _invites,
                ],
            },
        ];
    }

    private static Label MakeValue() => new(Look.Strong with { Weight = 700 }) { Wraps = false };

    /// <summary>
    /// The name grows and pushes the widgets in right to the end of the line, in the order given.
    /// </summary>
    private static HorizontalLayout MakeLine(string name, params Widget[] right) => new()
    {
        Height = 44, Spacing = 12, Align = Anchor.Left, Stretch = false,
        Children = [new Label(name, Look.Note) { Grow = 1, Wraps = false }, .. right],
    };

    /// <summary>
    /// Needs a profile whose PlayerClan is set, since the player's level in the legion is looked up
    /// there.
    /// </summary>
    private void ShowClan(PlayerClanData.PlayerClan clan, LocalProfile profile)
    {
        // An empty description is replaced by a standard text in a muted colour, without quotation
        // marks.
        _description.Text = clan.description.Length > 0 ? Wording.Quote(clan.description) : Texts.NoDescription;
        _description.Color = clan.description.Length > 0 ? Look.Ink : Look.Muted;
        (_membershipCount.Text, _score.Text) = ($"{clan.membershipCount} / {App.Clan.MaxMembers}", $"{clan.score:N0}");
        _type.Text = LegionWindow.DescribeType(clan.clanType);
        // An unknown rank leaves the text empty and the picture unset.
        var rank = App.Ranks.Get(clan.minimumRank);
        (_minimumRank.Text, _minimumRankImage.Picture) = (rank?.Title ?? "", rank?.Sprite);
        // The level within the legion, not the one in profile.PlayerLevel; it decides on editing
        // and on the advice below.
        var level = profile.PlayerClan!.GetPlayerLevel(profile.PublicId);
        _edit.Active = level >= ClanData.OwnerLevel;
        // Uses LegionButton's count, so that the chat's mark and the home screen agree on
        // applications.
        _waiting.Count = LegionButton.WaitingFor(profile);
        // All three must hold: the members' tab is open, the legion has at most 3 members, and the
        // player's level allows invitations. With a fourth member the list needs the room that the
        // advice takes.
        _wayToPeople.Active = _tabs.Open == 1 && clan.membershipCount <= MaxMembersWithLink && level >= App.Clan.MinLevelToCreateInvitation;
        // With a maximum of 50 and 3 members the text names 47.
        _room.Text = Texts.RoomForMore.GetLocalized($"{App.Clan.MaxMembers - clan.membershipCount}");
        _unit.Text = _tabs.Open switch { 0 => Texts.Kills, 1 => Texts.Score, _ => "" };
    }

    /// <summary>Shows the ways to get a legion; locked ones name the level that is needed.</summary>
    private void ShowWaysIn(LocalProfile profile)
    {
        (_unit.Text, _wayToPeople.Active) = ("", false);
        // A profile without legion data counts as having no invitations.
        var invites = profile.PlayerClan?.PendingInvites ?? [];
        // Of five invitations this shows the fourth and the fifth, in that order.
        _invites.Show(invites.TakeLast(InvitesShown).ToList(), static (row, clan) => row.Init(clan));
        // Not needed while the rows show all invitations.
        _allInvites.Active = invites.Count > InvitesShown;
        Lock(_find, App.Clan.MinLevelToJoinClan);
        Lock(_found, App.Clan.MinLevelToCreateClan);

        // The needed level itself is enough: if it is 10, a player at 10 can press the button,
        // while at 9 it stays visible but locked and its note names level 10.
        void Lock(PriceButton button, int level)
        {
            var isOpen = profile.PlayerLevel.Level >= level;
            (button.Interactable, button.Note) = (isOpen, isOpen ? "" : Texts.FromLevel.GetLocalized($"{level}"));
        }
    }
}
