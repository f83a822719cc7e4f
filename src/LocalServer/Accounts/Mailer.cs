using System.Globalization;
using System.Text.Json;
using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Core.Languages;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Sends letters to players. Their drafts are in content/server/letters.json.</summary>
internal static class Mailer
{
    private const string Uncollected = "uncollected";

    /// <summary>Maximum number of letters, which are all sent and saved together.</summary>
    private const int MaxLetters = 100;

    private static readonly JsonSerializerOptions _form = new(AccountFile.Form) { PropertyNameCaseInsensitive = true };

    private static readonly Lazy<List<Draft>> _drafts = new(static () =>
        ServerTexts.Read(Path.Combine(ContentFolder.Find("server") ?? "", "letters.json")).Deserialize<List<Draft>>(_form) ?? []);

    /// <summary>Sends the letters that everybody gets once, as soon as the player has come far enough.</summary>
    public static void SendDue(Player player)
    {
        foreach (var draft in _drafts.Value)
        {
            if (draft.IsSentWhenNeeded || player.User.totalBattles < draft.Battles || player.Level.Level < draft.Level
                || player.Account.SentLetters.Contains(draft.Name))
                continue;
            player.Account.SentLetters.Add(draft.Name);
            Send(player, draft);
        }
    }

    /// <summary>Thanks a player who waited while the servers were down.</summary>
    public static void SendThanks(Player player, int minutes) => Send(player, "waited", _ => [minutes]);

    /// <summary>Apologises to a player whose account was restored, and has lost what he did since then.</summary>
    public static void SendApology(Player player, DateTime since)
    {
        // The letter names the time in the player's time zone.
        since = since.AddMinutes(player.Account.TimeZone);
        Send(player, "restored", language => [Wording.Day(since, language), since.ToString("HH:mm", language)]);
    }

    /// <summary>Sends a reward that was reached but not collected in time; it waits until it is taken. <paramref name="title"/> is the id
    /// of a text that says what it is for.</summary>
    public static void SendReward(Player player, string title, Email.Annex gains) =>
        Send(player, Find(Uncollected) with { Title = ServerTexts.Get(title), Annex = gains });

    /// <summary>Tells of a reward that was already granted. The letter expires after <paramref name="days"/>; 0 means never.</summary>
    public static void SendNotice(Player player, string title, int days = 0) =>
        Send(player, Find("granted") with { Title = ServerTexts.Get(title), Days = days });

    private static Draft Find(string name) => _drafts.Value.First(draft => draft.Name == name);

    private static void Send(Player player, string name, Func<CultureInfo, object[]> details)
    {
        var draft = Find(name);
        Send(player, draft with { Body = ServerTexts.Format(draft.Body, details) });
    }

    private static void Send(Player player, Draft draft)
    {
        var start = player.Now.AddDays(-draft.DaysAgo);
        player.Letters.Insert(0, new()
        {
            emailId = UniqueId.Generate(),
            // A code stays valid until it is used, even when the letter was read.
            status = draft.Cdkey == null ? Email.EMAIL_UNREAD : Email.EMAIL_AVAILABLE_REWARD,
            title = draft.Title.GetValueOrDefault(LocalizationData.DefaultBaseLanguage),
            body = draft.Body.GetValueOrDefault(LocalizationData.DefaultBaseLanguage),
            titleByLangs = draft.Title,
            bodyByLangs = draft.Body,
            annex = draft.Annex,
            cdkey = draft.Cdkey,
            isLeftover = draft.Name == Uncollected,
            startTime = start,
            endTime = draft.Days == 0 ? default : player.Now.AddDays(draft.Days),
        });
        MakeRoom(player);
    }

    /// <summary>Removes the oldest letters, and grants what they still contain. Codes stay, because only the player can use them.</summary>
    private static void MakeRoom(Player player)
    {
        while (player.Letters.Count > MaxLetters && player.Letters.FindLast(static letter => letter.cdkey == null) is { } oldest)
        {
            player.Letters.Remove(oldest);
            if (oldest is not { annex: { } gift, status: not Email.EMAIL_RECEIVED_REWARD })
                continue;
            player.Grant(gift.ForWhoHas(player.Owns, player.Data.Tanks));
            player.HasUnaskedGains = true;
        }
    }

    /// <summary>A letter, and the battles or level that it needs. <c>DaysAgo</c> dates it back. It expires after <c>Days</c>, unless its
    /// gift waits; 0 means never.</summary>
    private sealed record Draft(
        string Name, int Battles, int Level, int DaysAgo, int Days, Email.Annex? Annex, string? Cdkey, bool IsSentWhenNeeded)
    {
        public Dictionary<string, string> Title { get; init; } = [];

        public Dictionary<string, string> Body { get; init; } = [];
    }
}
