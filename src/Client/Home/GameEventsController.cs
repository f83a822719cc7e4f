/*
 * Turns events of the game into toasts. Amounts go through Show to GainsMessage, which sums them,
 * while texts go through Add or directly to NotificationsController. The controller follows the
 * current profile: each server sync calls RegisterEvents, which moves the VIP handlers to that
 * profile and shows the pay of finished missions. Gains that an open window may already show take
 * the way through ShowUnseen.
 */
using Duskroll.Core.Languages;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Shows toasts for gains (money, fuel, VIP points) and for news about friends.</summary>
public sealed class GameEventsController : Component, IGameEventsController
{
    private const float ShowTime = 4;

    /// <summary>Maximum length of a chat message in a toast, in characters.</summary>
    private const int MaxMessageLength = 60;

    private readonly NotificationsController _notificationsController = new();
    private readonly GainsMessage _gains;

    /// <summary>Players who wait for this player's next squad and have been announced since the menus opened.</summary>
    private readonly HashSet<UniqueId> _waiting = [];
    /// <summary>
    /// The profile that carries the VIP handlers, kept so that they can be removed from the same
    /// object after App.UserProfile has changed.
    /// </summary>
    private LocalProfile? _profile;

    private static Picture SeasonCoin => IntegralShopManager.Coin?.Thumbnail ?? Icons.Get("military-token");

    public GameEventsController()
    {
        // Gets the notifications too, because it places its toast below those being shown.
        _gains = new GainsMessage(_notificationsController);
        Children = [new Canvas { Order = 120, TakesKeys = false, Children = [_notificationsController, _gains] }];
    }

    public void NotificaSoftCurrencyReward(int amount) => ShowUnseen(Icons.Get("silver"), Texts.Gained, amount);

    public void NotificaDiamondGetReward(int amount) => ShowUnseen(Icons.Get("gold"), Texts.Gained, amount);

    public void NotificaDiamondReward(int amount) => Show(Icons.Get("gold"), Texts.GainedByVideo, amount);

    public void NotificaFuelReward(int amount) => Show(Icons.Get("fuel"), Texts.GainedByVideo, amount);

    public void NotificaIntegralTokenCurrencyReward(int amount) => ShowUnseen(SeasonCoin, Texts.Gained, amount);

    public void TankTookPlace(string tank, string former) =>
        Add("gift", Texts.TankTookPlace.GetLocalized(tank, former), NotificationsController.MessageType.IconText);

    public void LeftoversCame(string title) =>
        Add("gift", Texts.LeftoversCame.GetLocalized(title), NotificationsController.MessageType.IconText);

    public void PartyCreated(string leaderName) => Call("chat", Texts.PartyCreated.GetLocalized(Markup.Escape(leaderName)));

    public void SquadAwaited(UniqueId by, string name)
    {
        // Add returns false for a player already in the set, so repeated calls make neither a
        // toast nor a sound.
        if (_waiting.Add(by))
            Call("chat", Texts.WaitsForSquad.GetLocalized(Markup.Escape(name)));
    }

    public void ChatMention(string author, string message)
    {
        var words = $"{author}: {message}";
        // Cuts before escaping, so that the limit counts visible characters and no escape sequence
        // is split. Author "Ada" with a message of 70 characters makes 75, of which 60 remain,
        // plus the ellipsis.
        Call("called", Markup.Escape(words.Length > MaxMessageLength ? $"{words[..MaxMessageLength]}…" : words));
    }

    public void NotificaCommonText(string message) => _notificationsController.AddNotification(message, ShowTime);

    protected override void OnCreated()
    {
        App.ServerSyncDone += RegisterEvents;
        // The profile may be there already, so this doesn't wait for the next sync.
        RegisterEvents();
        // Shows what the last battle added to the piggy bank.
        App.PiggyBankManager?.Happened += PiggyBankHappened;
        // Must follow the subscription, or the pending events would be raised without this
        // handler.
        App.PiggyBankManager?.RaisePending();
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= RegisterEvents;
        App.PiggyBankManager?.Happened -= PiggyBankHappened;
        // Takes the VIP handlers off the profile, which would otherwise keep calling this
        // destroyed component.
        Subscribe(null);
    }

    /// <summary>Hidden while something else locks the notifications.</summary>
    protected override void OnFrame()
    {
        // Equal values mean that the toast is in the wrong state, so Active is written only when
        // the lock changes.
        if (_gains.Active == _notificationsController.Locked)
            _gains.Active = !_notificationsController.Locked;
    }

    private void RegisterEvents()
    {
        Subscribe(App.UserProfile);
        ShowMissionsPay();
    }

    /// <summary>Shows once what finished missions have brought after their day.</summary>
    private void ShowMissionsPay()
    {
        if (_profile?.MissionsPay is not { } pay)
            return;
        // Cleared before anything is shown, so that the next sync doesn't announce the same pay
        // again.
        _profile.MissionsPay = null;
        var (silver, coins) = (pay.softCurrency, pay.tokens.Sum(static token => token.amount));
        if (silver > 0)
            Show(Icons.Get("silver"), Texts.GainedByMissions, silver);
        // The first toast names the missions as the source and later ones don't: 500 silver and 20
        // coins give GainedByMissions, then Gained. Coins alone get GainedByMissions.
        if (coins > 0)
            Show(SeasonCoin, silver > 0 ? Texts.Gained : Texts.GainedByMissions, coins);
        if (pay.hardCurrency > 0)
            Show(Icons.Get("gold"), Texts.Gained, pay.hardCurrency);
    }

    /// <summary>
    /// Removes the handlers from the old profile before adding them to the new one, so passing the
    /// same profile again doesn't double them. Null only removes them.
    /// </summary>
    private void Subscribe(LocalProfile? profile)
    {
        _profile?.VipPointsChanged -= AppUserProfileVipPointsChanged;
        _profile?.VipLevelChanged -= AppUserProfileVipLevelChanged;
        _profile = profile;
        _profile?.VipPointsChanged += AppUserProfileVipPointsChanged;
        _profile?.VipLevelChanged += AppUserProfileVipLevelChanged;
    }

    /// <summary>
    /// The event brings totals, but the toast needs the gain: from 120 to 150 it shows 30.
    /// </summary>
    private void AppUserProfileVipPointsChanged(int before, int after) => ShowUnseen(Icons.Get("vip"), Texts.VipPoints, after - before);

    private void AppUserProfileVipLevelChanged()
    {
        Add("vip", Texts.VipLevelUp.GetLocalized($"{_profile!.VipLevel.VipLevel}"), NotificationsController.MessageType.IconText);
        App.GarageAudio?.PlayRewardSound();
    }

    private void PiggyBankHappened(PiggyEvent what, int amount)
    {
        // The battle's result screen has already shown the amount.
        if (what == PiggyEvent.Upgrade || (what == PiggyEvent.Battle && App.PiggyBankManager is { HasNewsOfBattle: false }))
            Show(Icons.Get("gold"), Texts.SavedGold, amount);
    }

    /// <summary>Skips gains that an open window already shows.</summary>
    private void ShowUnseen(Picture icon, LocalizationKey text, int amount)
    {
        // Without a profile the pattern doesn't match either, so the gain is shown.
        if (App.UserProfile is not { IsGainSilent: true })
            Show(icon, text, amount);
    }

    private void Show(Picture icon, LocalizationKey text, int amount) => _gains.Add(icon, text.GetLocalized(), amount);

    /// <summary>Shows and sounds that another player expects an answer.</summary>
    private void Call(string icon, string text)
    {
        Add(icon, text, NotificationsController.MessageType.IconText);
        App.GarageAudio?.PlayCall();
    }

    private void Add(string icon, string text, NotificationsController.MessageType type) =>
        _notificationsController.AddNotification(text, Icons.Get(icon), type, ShowTime);
}
