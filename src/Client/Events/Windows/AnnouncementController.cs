/*
 * Picks the announcements to show from the remote configuration, downloads their pictures and
 * queues the mailbox for a new important one. UpdateMessage does this at the start and whenever
 * the configuration changes. Each picture has its own routine, which fills TextureDict and then
 * raises OnDownloadedTexture for items already on display. The ticks of the last forced
 * announcement are kept in the preferences, so they outlast the session.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Web;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Social.Mail.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Loads the announcements from the remote configuration. The newest important one opens the mailbox once.</summary>
public sealed class AnnouncementController : HomeController
{
    private const string LastAnnouncementTicks = "LastAnnouncementTicks";

    /// <summary>Seconds until a failed download is retried.</summary>
    private const float RetryTime = 60;

    /// <summary>
    /// Addresses whose download has been started. Add returns false for a known one, so a changed
    /// configuration doesn't start a second routine for it.
    /// </summary>
    private readonly HashSet<string> _asked = [];

    public event Action<string, Picture>? OnDownloadedTexture;

    /// <summary>Downloaded pictures by URL.</summary>
    public Dictionary<string, Picture> TextureDict { get; } = [];

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    public static Config GetConfig() => RemoteConfig.Get(nameof(AnnouncementController), Host.Current.Get<Config>());

    public static List<Announcement> GetAnnouncements() =>
        GetConfig() is { Enabled: true } config ? [.. config.Announcements.Where(static news => news.CanShow())] : [];

    public void UpdateMessage()
    {
        if (!GetConfig().Enabled)
            return;
        // Lies below the 0 that stands for nothing stored, so without a forced announcement the
        // check below ends the method.
        var newest = -1L;
        foreach (var news in GetAnnouncements())
        {
            if (news.ImageUrl.Length > 0 && _asked.Add(news.ImageUrl))
                StartRoutine(GetTexture(news.ImageUrl));
            newest = news.ForceDisplay ? Math.Max(newest, news.DisplayDate.Ticks) : newest;
        }
        // Missing or unreadable text counts as 0.
        var last = long.TryParse(Preferences.GetText(LastAnnouncementTicks, "0"), CultureInfo.InvariantCulture, out var ticks) ? ticks : 0;
        // Nothing is stored on this way out, so a player without a battle gets another chance when
        // the configuration changes.
        if (last >= newest || App.UserProfile is not { Stats.Battles: > 0 } || App.ScreenManager is not { } menus)
            return;
        var mail = MailPopUp.At(typeof(NewsPage));
        // The ticks are saved only in the callback, and only if the news page is there. Otherwise
        // the announcement stays due.
        menus.EnqueueWindow(mail, WindowPriority.Low, _ =>
        {
            // The player may have opened the mailbox himself, for his letters.
            if (mail.GetBelow<NewsPage>() == null)
                return;
            Preferences.Set(LastAnnouncementTicks, newest.ToString(CultureInfo.InvariantCulture));
            Analytics.WhatsNewForcedDisplay();
        });
    }

    protected override void OnStart() => UpdateMessage();

    protected override void OnEnabled() => RemoteConfig.Changed += UpdateMessage;

    protected override void OnDisabled() => RemoteConfig.Changed -= UpdateMessage;

    private IEnumerator GetTexture(string address)
    {
        while (!TextureDict.ContainsKey(address))
        {
            using var request = new WebRequest(address).Send();
            yield return request;
            // Data that doesn't give a usable picture is retried like a failed request.
            if (request.IsSuccess && Picture.Load(request.Data, address) is { IsMissing: false } picture)
            {
                // Stored before the event, so that handlers already find it in the dictionary.
                TextureDict[address] = picture;
                OnDownloadedTexture?.Invoke(address, picture);
            }
            else
                yield return Wait.Seconds(RetryTime);
        }
    }

    public sealed class Config
    {
        public bool Enabled { get; set; }

        public List<Announcement> Announcements { get; set; } = [];
    }
}
