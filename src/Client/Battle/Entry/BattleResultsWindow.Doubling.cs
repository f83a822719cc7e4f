using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Ads;
using Duskroll.Shop;

namespace Duskroll.Battle.Entry;

// The offer to count the battle twice, for rank and level.
public sealed partial class BattleResultsWindow
{
    /// <summary>A battle is counted twice only once; until that is known, no other way to it is taken.</summary>
    private bool _isDoubling;

    private static AdsPlacementData? FreeDoubling => VideoOffer.Find("Double Reward");

    private static AdsPlacementData? GoldDoubling => VideoOffer.Find("Double Reward for Gold");

    private static AdsPlacementData? VideoDoubling => VideoOffer.Find("Double Reward for a Video");

    /// <summary>Beginners get it without asking, and have nothing to choose.</summary>
    private static bool CanDouble => App.UserProfile is { PlayerLevel.Level: >= FirstLevelOfChoice } player && player.Id != UniqueId.Empty
        && !App.NetworkManager.OfflineMode;

    private static bool IsLeft(AdsPlacementData? placement) => placement != null && App.UserProfile is { } player
        && (player.GetAdsPlacementState(placement)?.CycleCount ?? 0) < placement.CustomCycleLimitCount;

    private void ShowDoublings()
    {
        if (_isDoubling)
            return;
        var (isFree, isForGold) = (CanDouble && IsLeft(FreeDoubling), CanDouble && IsLeft(GoldDoubling));
        var isForVideo = CanDouble && VideoDoubling is { } video && AdsManager.CanShowVideo(video, isCustom: true, needVideo: true);
        (_freeDouble.Active, _goldDouble.Active, _videoDouble.Active, _doubling.Active) =
            (isFree, isForGold && !isFree, isForVideo && !isFree, isFree || isForGold || isForVideo);
        FitProgress();
        _freeDouble.Verb = _goldDouble.Verb = _videoDouble.Verb = $"×{App.ActivityData.extraBattleRewardMultiple}";
        _freeDouble.Note = Texts.Free;
        _videoDouble.ShowOther("video", Texts.Video);
        if (!isForGold || App.UserProfile is not { } player)
            return;
        var cost = GoldDoubling!.CurrencyReward.HardCurrency;
        _goldDouble.ShowPrice(Store.Currency.Hard, cost);
        // Grey would hide that the price is red.
        _goldDouble.Style = player.HardCurrency >= cost ? Look.Premium : Look.Plain;
    }

    private void FitProgress() =>
        _progress.Height = _doubling.Active ? ProgressWithDoubling : _countedTwice.Active ? ProgressWithNote : ShortProgress;

    /// <summary>The server is told by the doubling itself, which counts the video.</summary>
    private IEnumerator DoubleForVideo()
    {
        if (_isDoubling)
            yield break;
        _isDoubling = true;
        var isWatched = false;
        AdsManager.WatchedAd -= App.OnWatchedAds;
        AdsManager.WatchedAd += Watched;
        // Put back even when this window dies with the battle meanwhile.
        using var shown = AdsManager.ShowVideo(VideoDoubling!, isCustom: true).OnFinished((Task _) =>
        {
            AdsManager.WatchedAd -= Watched;
            AdsManager.WatchedAd += App.OnWatchedAds;
        });
        yield return shown;
        _isDoubling = false;
        if (isWatched)
            yield return Double(VideoDoubling, isCounted: true);
        else
            ShowDoublings();

        void Watched(PlacementData placement) => isWatched = true;
    }

    /// <summary>Only what the server has counted is shown, and paid.</summary>
    private IEnumerator Double(AdsPlacementData? placement, bool isCounted = false)
    {
        if (_isDoubling || placement == null || App.UserProfile is not { } player)
            yield break;
        _isDoubling = true;
        var answer = App.GetMetagameHandlerClient().GetExtraBattleReward(placement, App.ServerTime, Score);
        yield return answer;
        if (!answer.Valid)
        {
            _isDoubling = false;
            ShowDoublings();
            answer.Demand();
        }
        // Beginners weren't asked, so they are told.
        (_doubling.Active, _countedTwice.Active) = (false, !CanDouble);
        FitProgress();
        if (!isCounted && player.GetAdsPlacementState(placement) is { } state)
        {
            state.CycleCount++;
            state.Pay(App.ServerTime);
        }
        player.HardCurrency -= placement.CurrencyReward.HardCurrency;
        _times = 2;
        ShowProgress(isBefore: true);
        yield return Pause(0.1f);
        ShowProgress(isBefore: false);
        yield return Pause(FillTime);
        yield return Celebrate();
    }
}
