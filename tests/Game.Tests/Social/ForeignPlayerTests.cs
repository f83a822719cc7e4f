using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.Home;
using Duskroll.LocalServer.Http;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Social.Chat;
using Duskroll.Social.Legions;
using Duskroll.Social.Mail;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Tests.Social;

/// <summary>Texts that the servers write are shown in the client's current language.</summary>
public sealed class ForeignPlayerTests : ChatServerTest
{
    public ForeignPlayerTests()
    {
        // A Monday with an announcement by the developers.
        Time.Offset += new DateTime(2026, 1, 5, 12, 0, 0, DateTimeKind.Utc) - Server.Now;
        LocalizationManager.SetPreferredLanguage("de");
        // A simulated player writes soon after the player has arrived.
        Frame(10);
        SignIn(Profile.Id);
    }

    [Fact]
    public void LettersEventsAndOffersFollowTheLanguage()
    {
        Change(player => (player.User.totalBattles, player.Account.LastOffer) = (60, player.Now.AddDays(-28)));
        Fetch();
        App.InjectMetagame(Server.Configuration.Values);
        Result(App.GetUserEmails());
        // The offer begins by the server's clock, which is ahead by the time that its handshake took.
        FramesUntil(() => Profile.Discounts.ActiveOffer != null);
        Assert.Equal(
            ["Ein Wort, das etwas öffnet", "Old Harbour ist wieder offen", "Willkommen bei Duskroll"],
            App.UserEmails.Select(static letter => letter.Title).Order(StringComparer.Ordinal));
        Assert.StartsWith("du bist zweimal rausgefahren", App.UserEmails.First(static letter => letter.annex != null).Body);
        Assert.Equal(
            ("Danke für diesen Winter.", "Frischer Lack"),
            (NoticePopup.Message[..24], $"{Profile.Discounts.ActiveOffer!.Interstitial!.Value.titleKey}"));

        LocalizationManager.SetPreferredLanguage("zh-CN");
        Assert.Equal("欢迎来到 Duskroll", App.UserEmails.First(static letter => letter.annex != null).Title);
        Assert.Equal(
            ("谢谢你陪我们过了这个冬天。", "换身新装"), (NoticePopup.Message[..13], $"{Profile.Discounts.ActiveOffer.Interstitial.Value.titleKey}"));
    }

    /// <summary>Numbers and dates in letters follow the language, and times the player's time zone.</summary>
    [Theory]
    [InlineData("en", "for 1 minute; that is 1 too many", "on March 2 at 18:05.")]
    [InlineData("de", "1 Minute stillgestanden", "am 2. März um 18:05 Uhr war.")]
    [InlineData("ru", "они 1 минуту", "2 марта в 18:05.")]
    [InlineData("ar", "دقيقة واحدة", "2 مارس الساعة 18:05.")]
    public void DetailsFollowTheLanguage(string language, string minutes, string date)
    {
        LocalizationManager.SetPreferredLanguage(language);
        Change(player =>
        {
            LocalServer.Accounts.Mailer.SendThanks(player, 1);
            player.Account.TimeZone = 60;
            LocalServer.Accounts.Mailer.SendApology(player, new(2026, 3, 2, 17, 5, 0, DateTimeKind.Utc));
            Assert.Contains(minutes, player.Letters[1].bodyByLangs![language]);
            Assert.Contains(date, player.Letters[0].bodyByLangs![language]);
        });
    }

    /// <summary>Simulated players from countries with the player's language write in it, in the chat and its notifications, and fit the
    /// player's time of day.</summary>
    [Fact]
    public void PeopleTalkToHimInHisLanguage()
    {
        Change(static player => player.Account.TimeZone = 8 * 60);
        var messages = Enter(Host).Line.Object.Add(new MessagesController());
        var inPassing = new List<string>();
        messages.Announced += (_, text) => inPassing.Add(text);
        FramesUntil(() => Server.LanguagesOf().Contains("de"));
        // On a busy machine the day's notice may have come before the player: the next Monday has its own.
        Time.Offset += TimeSpan.FromDays(7);
        FramesUntil(
            () => inPassing.Count > 0 && messages.Messages.Any(static message => message.NotificationType == NotificationType.None));

        const string Notice = "Die Legionen entscheiden, ob sie in den Krieg ziehen. Er beginnt in weniger als einem Tag.";
        Assert.Contains(Notice, inPassing);
        Assert.Contains(messages.Messages, static message => message.Message == Notice);
        string[] countries = ["DE", "AT", "CH", "LU"];
        Assert.All(
            messages.Messages.Where(static message => message.NotificationType == NotificationType.None),
            message => Assert.Contains(Data.Flags.Get(message.FlagID)!.Code, countries));
        var atNoon = Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "gossip", "de.json")))!["day"]!.AsArray()
            .Select(static line => $"{line}");
        Assert.Empty(messages.Messages.Select(static message => message.Message).Intersect(atNoon));
    }

    /// <summary>Simulated players' legions have translated descriptions; players' own stay as they were written.</summary>
    [Fact]
    public void PeoplesLegionsIntroduceThemselvesInHisLanguage()
    {
        var messages = Enter(Host).Line.Object.Add(new MessagesController());
        FramesUntil(() => messages.IsConnected() && Server.LanguagesOf().Contains("de"));
        // Only the connection to the account server is renewed; the chat stays connected.
        SignIn(Profile.Id);
        var legion = Server.Legions.Ranked().First(static legion => legion.Name == "Cold Tea");
        Assert.Equal("Noch ein Gefecht, dann trinken wir ihn.", Result(App.GetClan(legion.Id))!.metadata!.description);
        Assert.Equal("One more battle, then we drink it.", legion.Description);
        var (own, about) = (Server.Legions.Find(Clan)!, new Duskroll.Players.Records.Clans.Metadata { description = "Cold tea only." });
        (about.icon, about.minimumRank) = (new() { background = own.Colours, pattern = own.Sign }, own.MinimumRank);
        Change(player => Server.Legions.Edit(player, Clan, own.Type, about));
        Assert.Equal("Cold tea only.", Result(App.GetClan(Clan))!.metadata!.description);

        // The owner changes something else, and the form that he sends back contains the translation.
        legion.Members.Add(new() { PublicId = Profile.PublicId, Level = ClanData.OwnerLevel });
        about.description = "Noch ein Gefecht, dann trinken wir ihn.";
        Change(player => Server.Legions.Edit(player, legion.Id, legion.Type, about));
        Assert.Equal("One more battle, then we drink it.", Server.Legions.Find(legion.Id)!.Description);
    }

    /// <summary>Pages use the language that the client asks for, or else the browser's.</summary>
    [Theory]
    [InlineData("Privacy_Policy.html?language=ru", "", "ru", "ltr", "Что хранится")]
    [InlineData("Privacy_Policy.html", "xx, pt;q=0.7, fr;q=0.8", "fr", "ltr", "Ce qui est conservé")]
    [InlineData("Privacy_Policy.html?language=..%2F..%2Far", "ar-EG,en;q=0.5", "ar", "rtl", "ما الذي يُحفظ")]
    [InlineData("Privacy_Policy.html?language=", "", "en", "ltr", "What is stored")]
    [InlineData("Terms_Conditions.html?language=de", "", "de", "ltr", "VIP-Abos")]
    public void PagesSpeakTheReadersLanguage(string address, string browser, string language, string direction, string heading)
    {
        using var http = new HttpHost(Time);
        http.MapFolder("pages", ContentFolder.Find("server/pages")!);
        using var client = new System.Net.Http.HttpClient();
        client.DefaultRequestHeaders.TryAddWithoutValidation("Accept-Language", browser);
        LeaveContext();
        var page = client.GetStringAsync($"{http.Address}pages/{address}").GetAwaiter().GetResult();
        Assert.Contains($"<html lang=\"{language}\" dir=\"{direction}\">", page);
        Assert.Contains($"<h2>{heading}</h2>", System.Net.WebUtility.HtmlDecode(page));
        Assert.DoesNotContain("{{", page);
        // Browsers ignore a style sheet of another type.
        using var style = client.GetAsync($"{http.Address}pages/style.css").GetAwaiter().GetResult();
        Assert.Equal("text/css", style.Content.Headers.ContentType?.MediaType);
    }
}
