using System.Globalization;
using System.Text.Json;
using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Core.Languages;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The letters that everybody gets once, each when he has come far enough. They stand in content/server/letters.json.</summary>
internal static class Post
{
    private const string Uncollected = "uncollected";

    /// <summary>An account has room for some three hundred, and for nothing else then.</summary>
    private const int MostLetters = 100;

    private static readonly JsonSerializerOptions _form = new(AccountFile.Form) { PropertyNameCaseInsensitive = true };

    private static readonly Lazy<List<Draft>> _drafts = new(static () =>
        ServerTexts.Read(Path.Combine(ContentFolder.Find("server") ?? "", "letters.json")).Deserialize<List<Draft>>(_form) ?? []);

    /// <summary>Puts what is due into a player's mailbox.</summary>
    public static void Deliver(Player player)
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

    /// <summary>To somebody who waited while the servers were away.</summary>
    public static void Thank(Player player, int minutes) => Send(player, "waited", _ => [minutes]);

    /// <summary>To somebody who has lost what he did since that time.</summary>
    public static void Regret(Player player, DateTime since)
    {
        // As his own clock showed it.
        since = since.AddMinutes(player.Account.TimeZone);
        Send(player, "restored", language => [Wording.Day(since, language), since.ToString("HH:mm", language)]);
    }

    /// <summary>Sends somebody what he had reached, but not collected when its time was up. It waits until he takes it. The title is a
    /// text's id, and says what it comes from.</summary>
    public static void Bring(Player player, string title, Email.Annex gains) =>
        Send(player, Find(Uncollected) with { Title = ServerTexts.Say(title), Annex = gains });

    /// <summary>He has it already, and hears where that comes from. The letter goes after so many days; with 0 it stays.</summary>
    public static void TellOfGains(Player player, string title, int days = 0) =>
        Send(player, Find("granted") with { Title = ServerTexts.Say(title), Days = days });

    private static Draft Find(string name) => _drafts.Value.First(draft => draft.Name == name);

    private static void Send(Player player, string name, Func<CultureInfo, object[]> details)
    {
        var draft = Find(name);
        Send(player, draft with { Body = ServerTexts.Fill(draft.Body, details) });
    }

    private static void Send(Player player, Draft draft)
    {
        var start = player.Now.AddDays(-draft.DaysAgo);
        player.Letters.Insert(0, new()
        {
            emailId = UniqueId.Generate(),
            // A code counts as long as nobody has used it, whoever has read of it.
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

    /// <summary>The oldest letters go. What still waits in one he gets at once; codes stay, which only he can use.</summary>
    private static void MakeRoom(Player player)
    {
        while (player.Letters.Count > MostLetters && player.Letters.FindLast(static letter => letter.cdkey == null) is { } oldest)
        {
            player.Letters.Remove(oldest);
            if (oldest is not { annex: { } gift, status: not Email.EMAIL_RECEIVED_REWARD })
                continue;
            player.Grant(gift.ForWhoHas(player.Owns, player.Data.Tanks));
            player.HasUnaskedGains = true;
        }
    }

    /// <summary>What it takes to get it: battles, or a level. Then from when it is, and for how many days it can be read, or for as
    /// long as its gift waits; 0 for as long as he likes.</summary>
    private sealed record Draft(
        string Name, int Battles, int Level, int DaysAgo, int Days, Email.Annex? Annex, string? Cdkey, bool IsSentWhenNeeded)
    {
        public Dictionary<string, string> Title { get; init; } = [];

        public Dictionary<string, string> Body { get; init; } = [];
    }
}
