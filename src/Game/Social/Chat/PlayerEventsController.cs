/*
 * Turns rank-ups and tank purchases of the local player into localized texts and raises them
 * through OnPlayerEventPublish. Each finished server sync leads to Register, which moves the event
 * subscriptions to the current profile. A purchase is announced at once, but a rank-up only sets a
 * flag, which PublishSomethingIfNeed turns into an announcement as soon as the chat is connected.
 * Several rank-ups without a connection therefore end in one announcement, with the rank held when
 * it is published.
 */
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Social.Chat;

/// <summary>Creates announcements of the player's achievements for the chat.</summary>
public sealed class PlayerEventsController : Component
{
    /// <summary>
    /// Compared with the rank's index in App.Ranks, which counts from 0: index 9 stays silent,
    /// index 10 is announced.
    /// </summary>
    public const int FirstRankToTell = 10;
    public const int HighestTierOfNoInterest = 6;

    /// <summary>
    /// The profile whose events are subscribed to; it is kept so that the same object can be
    /// unsubscribed later.
    /// </summary>
    private LocalProfile? _profile;
    private bool _needPublishRankUp;

    /// <summary>Raised with the announcement's text.</summary>
    public event Action<string>? OnPlayerEventPublish;

    public enum PlayerEvents
    {
        LuckDrawMilitaryToken = 0,
        NewTank = 1,
        RankUp = 2,
    }

    public void PublishRankUp()
    {
        if (App.UserProfile is { } profile)
            Publish(PlayerEvents.RankUp, profile.Nickname, profile.Rank.Title);
    }

    public void PublishNewTank(TankData.Item item) =>
        Publish(PlayerEvents.NewTank, App.UserProfile?.Nickname ?? "", $"{item.Data.Tier}", item.Data.Title);

    [Unused]
    public void PublishGetMilitaryToken() => Publish(PlayerEvents.LuckDrawMilitaryToken, App.UserProfile?.Nickname ?? "");

    /// <summary>Called when the chat is available; publishes what was postponed.</summary>
    public void PublishSomethingIfNeed()
    {
        if (!_needPublishRankUp)
            return;
        // Cleared before publishing, so that a second call, even one made by a handler of the
        // event, doesn't repeat the announcement.
        _needPublishRankUp = false;
        PublishRankUp();
    }

    protected override void OnCreated() => App.ServerSyncDone += Register;

    protected override void OnDestroyed()
    {
        // App's event would otherwise keep this component reachable and go on calling it after its
        // end.
        App.ServerSyncDone -= Register;
        Follow(null);
    }

    private static LocalizationKey TextOf(PlayerEvents playerEvent) => playerEvent switch
    {
        PlayerEvents.NewTank => Texts.HasNewTank,
        PlayerEvents.RankUp => Texts.HasNewRank,
        _ => Texts.HasDrawnToken,
    };

    private void Publish(PlayerEvents playerEvent, params string[] parameters) =>
        OnPlayerEventPublish.Raise(TextOf(playerEvent).GetLocalized(parameters));

    /// <summary>Called when the profile was loaded, as after each battle. A postponed announcement is kept unless the player has
    /// changed.</summary>
    private void Register()
    {
        // Compares ids, not objects, so a reloaded profile of the same player keeps a postponed
        // rank-up, while another player doesn't inherit it.
        if (_profile?.PublicId != App.UserProfile?.PublicId)
            _needPublishRankUp = false;
        Follow(App.UserProfile);
    }

    /// <summary>
    /// Unsubscribes from the former profile before subscribing to the new one. Calling it again
    /// with the same profile thus leaves one subscription and no doubled announcements; null only
    /// unsubscribes.
    /// </summary>
    private void Follow(LocalProfile? profile)
    {
        _profile?.RankChanged -= RankChanged;
        _profile?.TankPurchasedWithItem -= TankPurchased;
        _profile = profile;
        _profile?.RankChanged += RankChanged;
        _profile?.TankPurchasedWithItem += TankPurchased;
    }

    private void RankChanged()
    {
        if (_profile == null || App.Ranks.IndexOf(_profile.Rank) < FirstRankToTell)
            return;
        // Set even when the chat is connected, because PublishSomethingIfNeed does nothing without
        // it.
        _needPublishRankUp = true;
        if (Host.Scenes.Find<MessagesController>()?.IsConnected() == true)
            PublishSomethingIfNeed();
    }

    private void TankPurchased(TankData.Item item)
    {
        // Tier 6 is left out, tier 7 is the first to be announced.
        if (item.Data.Tier > HighestTierOfNoInterest)
            PublishNewTank(item);
    }
}
