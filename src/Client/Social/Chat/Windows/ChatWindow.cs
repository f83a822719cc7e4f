/*
 * Runs the chat window on top of MessagesController, which holds the rooms, messages and unread
 * counters. Show looks the controller up and chooses a room; Choose goes through the tab bar to
 * TabChosen, which sets the controller's state and refreshes. While the window is open, OnFrame
 * compares revision and connection with the last ones seen and refreshes on a change. Refresh
 * reads everything from the controller and passes it to the widgets. The controller can be missing
 * or destroyed, so the entry points check it before the helpers use it.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Core.Languages;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Storage;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Social.Chat.Windows;

/// <summary>The chat. Covers only a part of the home screen, next to the player's tank.</summary>
public sealed partial class ChatWindow : ProfileWindow
{
    private const float Width0 = 856;

    /// <summary>Camera framing that places the tank between the chat and the tiles.</summary>
    internal static readonly GarageCamera.Framing BesideIt = new(
        new(0.2f, 0, 0), -9.4f, Step: new(0.55f, -0.085f), Yaw: 212, Width: 30, Margins: (0.83f, 0.37f));

    /// <summary>
    /// The index is the tab's position. The order must match the titles given to WordTabs and the
    /// numbers in ShowTabs: 0 is LOCAL, 2 is CLAN, 4 is FRIENDLY_BATTLE.
    /// </summary>
    private static readonly ChatState.Type[] _states =
        [ChatState.Type.LOCAL, ChatState.Type.GLOBAL, ChatState.Type.CLAN, ChatState.Type.NOTIFICATION, ChatState.Type.FRIENDLY_BATTLE];

    /// <summary>
    /// Null until the first Show, which looks it up anew each time.
    /// </summary>
    private MessagesController? _messages;
    private int _revision;
    private bool _isConnected;
    /// <summary>
    /// Set by TabChosen and used up by the next ShowMessages, so the board learns just once that
    /// the room was opened afresh.
    /// </summary>
    private bool _isShownAnew;

    public ChatWindow() => LeavesGroundFree = true;

    /// <summary>Opens the chat on the home screen, in a given room or in the last one.</summary>
    public static void Open(ChatState.Type room = ChatState.Type.NONE)
    {
        if (App.ScreenManager is not { } menus)
            return;
        // The chat belongs on the home screen, so any other screen on top gives way first.
        if (menus.Top != menus.BootScreen)
            menus.ShowScreen(menus.BootScreen);
        var window = menus.Take<ChatWindow>();
        menus.AppendWindow(window);
        // Has to follow AppendWindow, because TabChosen ignores a choice while the window is
        // inactive or has no controller.
        if (room != ChatState.Type.NONE)
            window.Choose(room);
    }

    /// <summary>Opens the last room, or the global one the first time.</summary>
    public override void Show()
    {
        base.Show();
        GarageTankSelectController.Current?.Framed = BesideIt;
        _messages = Host.Scenes.Find<MessagesController>();
        // Uses PreviousState because Dismiss sets the current state to NONE. The controller must
        // be found before this line, or TabChosen would return without opening a room.
        Choose(_messages?.PreviousState is { } last and not ChatState.Type.NONE ? last : ChatState.Type.GLOBAL);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        GarageTankSelectController.Current?.HasPanels = false;
        if (!_messages.Exists())
            return;
        _messages.SetChatState(ChatState.Type.NONE);
        _rare.Active = false;
        // If a field has its suggestions open, this clears its text and closes them. OnCanceled
        // doesn't read its argument.
        KelvoMentionsBinding.Instance?.OnCanceled("");
    }

    /// <summary>Moves in front of the home screen's widgets but behind its top bar, from where it slides in.</summary>
    public override void MoveToFront()
    {
        // Without the home screen or its top bar the window stays where it is.
        if (Host.Scenes.Find<GarageHome>() is not { } home || home.Windows.OfType<Home.TopBar>().FirstOrDefault() is not { } bar)
            return;
        // Both get the last place, one after the other. The bar is moved second and so ends up in
        // front of the window; the reverse order would cover it.
        Object.SetParent(home.Object, keepPlace: false);
        Object.SiblingIndex = int.MaxValue;
        bar.Object.SiblingIndex = int.MaxValue;
    }

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(-240, 0));

    protected override void OnFrame()
    {
        base.OnFrame();
        // The connection is compared as well, so that losing it refreshes the window even if the
        // revision stays the same.
        if (!_messages.Exists() || (_revision == _messages.Revision && _isConnected == _messages.IsConnected()))
            return;
        (_revision, _isConnected) = (_messages.Revision, _messages.IsConnected());
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (!_messages.Exists())
            return;
        ShowTabs();
        var state = _messages.State;
        // The "or" belongs to the pattern, so the legion check applies to both rooms: CLAN without
        // a legion gives true, GLOBAL gives false.
        var hasNoClan = state is ChatState.Type.CLAN or ChatState.Type.FRIENDLY_BATTLE && !_messages.HasClan;
        // A locked chat takes precedence: board, squads, input and the note about the missing
        // legion all stay hidden.
        _locked.Active = _messages.IsLocked;
        _kills.Show(profile.Stats.Kills, MessagesController.KillsNeeded);
        _noClanPanel.Active = hasNoClan && !_messages.IsLocked;
        ShowMessages(state, hasNoClan);
        ShowSquads(state == ChatState.Type.FRIENDLY_BATTLE && !hasNoClan && !_messages.IsLocked);
        ShowInput(state, hasNoClan, profile);
    }

    private void ShowMessages(ChatState.Type state, bool hasNoClan)
    {
        var messages = _messages!.Messages;
        // The flag is stored in the message, so it is set again for whichever room is shown.
        foreach (var message in messages)
            message.HideClanInfo = state == ChatState.Type.CLAN;
        _board.Active = state != ChatState.Type.FRIENDLY_BATTLE && !hasNoClan && !_messages.IsLocked;
        _board.Show(messages, _messages.TakeNewCount(), _isShownAnew);
        _isShownAnew = false;
        // Without a connection an empty list doesn't prove that nobody wrote, so the note waits
        // for one.
        _empty.Active = _board.Active && messages.Count == 0 && _messages.IsConnected();
        _empty.Text = state == ChatState.Type.NOTIFICATION ? Texts.NoNews : Texts.NobodySpoke;
    }

    private void ShowSquads(bool isOpen)
    {
        // A closed tab yields no invites, which empties the rows and doesn't mark anything as
        // seen.
        var invites = isOpen ? App.ScreenManager?.BattleInvites : null;
        invites?.MarkSeen();
        var squads = invites?.Parties ?? [];
        _squads.Show(squads, static (row, squad) => row.SetUp(squad));
        (_friendly.Active, _noSquads.Active) = (isOpen, squads.Count == 0);
    }

    private void ShowInput(ChatState.Type state, bool hasNoClan, LocalProfile profile)
    {
        // True in the three rooms for writing, if the chat is unlocked and, for CLAN, the player
        // has a legion.
        var writes = state is ChatState.Type.LOCAL or ChatState.Type.GLOBAL or ChatState.Type.CLAN && !hasNoClan && !_messages!.IsLocked;
        var isConnected = _messages!.IsConnected();
        // Nobody writes notices, but without a connection the field says why there are none.
        _input.Active = writes || (state == ChatState.Type.NOTIFICATION && !isConnected && !_messages.IsLocked);
        _bannedPanel.Show(writes && _messages.IsUserBanned ? profile.BannedFromChatUntil : null);
        _input.Field.ShowMentions = state == ChatState.Type.CLAN;
        // Must come before Obstacle, which replaces the placeholder when it has a reason and
        // leaves it alone when it is null.
        _input.Field.Placeholder = state == ChatState.Type.CLAN ? Texts.WriteToLegion : Texts.WriteToAll;
        // A ban is checked before the connection. Only a player who isn't banned and is connected
        // gets null, which enables the input.
        _input.Obstacle = writes && _messages.IsUserBanned ? "" : isConnected ? null : Texts.Connecting.GetLocalized();
    }

    /// <summary>Shows no unread messages while the chat is locked.</summary>
    private void ShowTabs()
    {
        if (_messages!.IsLocked)
        {
            for (var tab = 0; tab < _states.Length; tab++)
                _tabs.Mark(tab, 0);
            return;
        }
        // With 7 unread messages and LOCAL open last, tab 0 shows 7 and tab 1 shows 0.
        var (global, rest) = (_messages.GlobalUnread, 0);
        // Both rooms share a counter, which is shown at the one that was open last.
        _tabs.Mark(0, _messages.PreviousGlobal == ChatState.Type.LOCAL ? global : rest);
        _tabs.Mark(1, _messages.PreviousGlobal == ChatState.Type.GLOBAL ? global : rest);
        _tabs.Mark(2, _messages.ClanUnread);
        _tabs.Mark(3, _messages.NotificationUnread);
        // Refresh calls this before ShowSquads marks the invites as seen, so the open tab is
        // excluded here.
        _tabs.Mark(4, App.ScreenManager is { BattleInvites.HasNews: true } && _messages.State != ChatState.Type.FRIENDLY_BATTLE);
    }

    /// <summary>
    /// Doesn't rely on the bar to report a tab that is already open, and calls TabChosen itself.
    /// Callers must not pass NONE, which has no place in _states.
    /// </summary>
    private void Choose(ChatState.Type state)
    {
        var place = Array.IndexOf(_states, state);
        if (_tabs.Bar.Open == place)
            TabChosen(place);
        else
            _tabs.Bar.Open = place;
    }

    private void TabChosen(int place)
    {
        if (!_messages.Exists() || !ActiveInScene)
            return;
        // Refresh reads the state from the controller, so it is set first.
        _messages.SetChatState(_states[place]);
        (_isShownAnew, _rare.Active) = (true, false);
        // Closes the old room's suggestions. The input field opens them again by itself if it has
        // the focus and the new room allows mentions.
        KelvoMentionsBinding.Instance?.FinishedEditing();
        Refresh();
        if (_messages is { NeedsTermsOfService: true, IsLocked: false })
            TermsOfServiceWindow.Open();
    }

    private void CleanUp()
    {
        _rare.Active = false;
        _messages?.CleanUp();
    }

    private void OpenShieldList()
    {
        _rare.Active = false;
        if (App.ScreenManager is { } menus)
            menus.AppendWindow(menus.Take<ShieldListWindow>());
    }

    /// <summary>
    /// The button's state and the count of blocked players are updated here, not in Refresh.
    /// </summary>
    private void OpenRare()
    {
        _rare.Active = !_rare.Active;
        // Notifications can't be cleared.
        _clear.Interactable = _messages is { State: ChatState.Type.LOCAL or ChatState.Type.GLOBAL or ChatState.Type.CLAN };
        _blockedCount.Text = Texts.BlockedCount.GetLocalized($"{Host.Get<ShieldList>().Players.Count}", $"{ShieldList.MaxPlayers}");
    }

    /// <summary>The language's name without its country, for which a tab has no room.</summary>
    private static string OwnLanguage => OptionsWindow.NameOf(LocalizationManager.CurrentLanguage).Split(" (")[0];
}
