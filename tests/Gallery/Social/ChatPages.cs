/*
 * Shows the legion chat, the list of open squads, the abuse report and the shield list, filled
 * with invented players. ChatPage builds the home screen, puts the player into a legion through
 * Talk, and adds a Finger that opens the chat and delivers the history on a timer. Pages derived
 * from ChatPage continue in Opened, which Finger calls last. Talk derives each id from the
 * player's name, so legion members and message senders match without a shared table.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Gallery.Home;
using Duskroll.Gallery.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Ui;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Gallery.Social;

/// <summary>The chat room of a legion.</summary>
internal class ChatPage : GalleryPage
{
    public override string Name => "screens/chat";

    public override float ShotAfter => 3;

    public override Type Window => typeof(ChatWindow);

    /// <summary>
    /// The order matters: the preference is stored before any screen is made, and JoinClan needs
    /// App.UserProfile to be set, so it follows the home page. Finger comes last because its
    /// OnStart looks for the MessagesController in the scene.
    /// </summary>
    public override void Make(Scene scene)
    {
        scene.Host.Get<Preferences>().Set(MessagesController.CheckTermsOfServiceSaveKey, 1);
        new HomePage().Make(scene);
        Talk.JoinClan();
        scene.Add(new Finger { Opened = Opened });
    }

    /// <summary>Called when the chat has been opened.</summary>
    protected virtual void Opened()
    {
    }

    private sealed class Finger : Component
    {
        public required Action Opened { get; init; }

        protected override void OnStart()
        {
            var messages = Host.Scenes.Find<MessagesController>()!;
            // Passes through CLAN and ends at NONE, so no room is selected when the window opens a
            // second later.
            messages.SetChatState(ChatState.Type.CLAN);
            messages.SetChatState(ChatState.Type.NONE);
            // The steps are spaced out so that each finds the one before it done: window at 1 s,
            // history at 1.2 s, Opened at 1.4 s. A page's ShotAfter has to be later than that; 3 s
            // leaves 1.6 s for the screen to settle.
            After(1, static () => ChatWindow.Open());
            After(1.2f, () => messages.ClanHistoryReceived(Talk.OfEvening()));
            After(1.4f, Opened);
        }
    }
}

/// <summary>Two squads that look for members; one of them is full.</summary>
internal sealed class OpenSquadsPage : ChatPage
{
    public override string Name => "screens/chat-squads";

    /// <summary>When the notifications about the squads have disappeared.</summary>
    public override float ShotAfter => 10;

    /// <summary>
    /// Feeds both squads in as party updates, then opens the chat on the squads' tab, so the list
    /// has its content when it appears.
    /// </summary>
    protected override void Opened()
    {
        foreach (var (name, flag, count, mode) in new[]
                 {
                     ("Tofte the Tall", 40, 4, GameMode.Conquest), ("Pine Marten", 12, 2, GameMode.CaptureTheFlag),
                 })
        {
            // Evaluated lazily, with a new id for each member on every pass, so it is enumerated
            // just once, by the spread below. Members of a squad share name, rank and flag and
            // differ only in id.
            var members = Enumerable.Range(0, count).Select(i => new FriendlyBattleParty.Party.Member
            {
                publicId = UniqueId.Generate(), name = name, rankId = App.Ranks[8].UniqueId, countryFlagId = App.Flags[flag].UniqueId,
            });
            // The party travels as JSON text under "action", so it goes through the same parsing
            // as an update in that form. The mode id is looked up from the game data, and First
            // throws if the mode is missing there.
            App.ScreenManager!.BattleInvites.UpdateParty(new()
            {
                ["action"] = Json.Write(new FriendlyBattleParty.Party
                {
                    party = UniqueId.Generate(), modeId = GameData.Current.Modes.First(data => data.GameMode == mode).UniqueId,
                    members = [.. members],
                }),
            });
        }
        ChatWindow.Open(ChatState.Type.FRIENDLY_BATTLE);
    }
}

internal sealed class ReportAbusePage : WindowPage<ReportAbuseWindow>
{
    protected override void Fill(ReportAbuseWindow window) => window.Setup(new()
    {
        MessageId = UniqueId.Generate(), Timestamp = App.ServerTime, PlayerName = "Rustbucket",
        Message = "Uninstall. My hamster drives better than you.",
        RequestorPublicID = UniqueId.Generate(), RankID = App.Ranks[7].UniqueId,
    });
}

/// <summary>Sample conversations in a legion.</summary>
internal static class Talk
{
    private static readonly (string Name, int Level)[] _members =
    [
        ("Ines88", 1), ("Dusk Fox", 4), ("Tofte the Tall", 5), ("Marek", 4), ("Kofi", 1),
    ];

    /// <summary>
    /// Changes the signed-in profile in place. The owner's id comes from IdOf, as the members' ids
    /// do, so "Tofte the Tall" must stay in _members for the owner to be found among them. The
    /// player is appended separately with the profile's real id.
    /// </summary>
    public static void JoinClan()
    {
        var profile = App.UserProfile!;
        profile.ClanId = UniqueId.Generate();
        profile.PlayerClan = new()
        {
            Clan = new()
            {
                name = "Night Column", publicId = profile.ClanId, ownerPublicID = IdOf("Tofte the Tall"), ownerName = "Tofte the Tall",
                members = [.. _members.Select(
                    static member => new Duskroll.Players.PlayerClanData.PlayerClan.Member
                    {
                        name = member.Name, publicId = IdOf(member.Name), level = member.Level,
                    }),
                    new() { name = profile.Nickname, publicId = profile.PublicId, level = 4 }],
            },
        };
    }

    /// <summary>
    /// Ordered from oldest to newest, 32 minutes ago down to 1. The numbers passed to Choose are
    /// positions in the gossip file, so reordering that file changes the conversation.
    /// </summary>
    public static List<ChatMessage> OfEvening()
    {
        var me = App.UserProfile!.Nickname;
        return
        [
            Say(32, "Ines88", Choose("lost", 0)),
            Say(29, "Dusk Fox", Choose("lost", 3)),
            Say(26, "Tofte the Tall", "", ChatMessageType.MemberPromoted, "Marek"),
            Say(20, "Tofte the Tall", Choose("legion", 0)),
            Say(17, "Marek", $"@{me} {Choose("evening", 3)}"),
            Say(16, me, Choose("day", 7)),
            Say(11, "Polly Piston", "", ChatMessageType.MembershipCreated, "Polly Piston"),
            Say(1, "Kofi", Choose("evening", 0)),
        ];
    }

    /// <summary>A line of a conversation in the player's language.</summary>
    private static string Choose(string subject, int line)
    {
        // A null or empty current language falls back to the default one, since the name is needed
        // to find the file.
        var language = LocalizationManager.CurrentLanguage is { Length: > 0 } chosen ? chosen : LocalizationData.DefaultBaseLanguage;
        // Reads and parses the file on each call. A missing file, subject or line throws, so every
        // language needs all the lines that OfEvening picks.
        var lines = Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "gossip", $"{language}.json")))![subject]!;
        return ((string)lines[line]!).Replace("{map}", GameData.Current.Maps[line % GameData.Current.Maps.Count].Name)
            .Replace("{tank}", GameData.Current.Tanks[0].Title);
    }

    /// <summary>
    /// The player keeps the profile's real id, so their own messages are recognised as theirs.
    /// Other ids are computed from the name, and the same name gives the same id each time.
    /// </summary>
    private static UniqueId IdOf(string name) =>
        App.UserProfile is { } profile && name == profile.Nickname ? profile.PublicId : UniqueId.GenerateName(UniqueId.NamespaceOID, name);

    /// <summary>
    /// Builds the message as if it came from the server, dated back from the server's time. Without
    /// a name in about, player stays null, as in ordinary lines.
    /// </summary>
    private static ChatMessage Say(
        int minutesAgo, string name, string text, ChatMessageType type = ChatMessageType.Normal, string? about = null) =>
        new("", new()
        {
            id = UniqueId.Generate(), timestamp = App.ServerTime.AddMinutes(-minutesAgo), type = type, message = text,
            requestor = Describe(name), player = about == null ? null : Describe(about),
        });

    /// <summary>
    /// Rank and flag follow from the length of the name, so a player looks the same in each
    /// message. "Marek" has 5 letters and gets rank 5 and flag 35, modulo the number of flags. The
    /// rank isn't wrapped, so a name must be shorter than the list of ranks is long.
    /// </summary>
    private static UserInfo Describe(string name) => new()
    {
        publicID = IdOf(name), name = name, metadata = new()
        {
            rankId = App.Ranks[name.Length].UniqueId, countryFlagId = App.Flags[name.Length * 7 % App.Flags.Count].UniqueId,
        },
    };
}

/// <summary>Two players whose messages are hidden.</summary>
public sealed class ShieldListPage : WindowPage<ShieldListWindow>
{
    protected override void Fill(ShieldListWindow window)
    {
        var blocked = Host.Current.Get<ShieldList>();
        // One number picks both the flag and the rank, so it must be a valid index in both lists.
        foreach (var (name, place) in ((string, int)[])[("Marek", 4), ("Tofte the Tall", 11)])
            blocked.Add(new(GameData.Current.Flags[place].UniqueId, GameData.Current.Ranks[place].UniqueId, name, UniqueId.Generate()));
    }
}
