/*
 * Offers the doubling of a battle's reward and carries it out. ShowDoublings decides which of the
 * two buttons can be seen, and Double runs as a coroutine that asks the server, updates the local
 * profile and replays the progress. Double ends by calling ShowDoublings again, so an offer that
 * has reached its limit disappears.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shop;

namespace Duskroll.Battle.Entry;

// The offer to count the battle twice, for rank and level.
public sealed partial class BattleResultsWindow
{
    private static AdsPlacementData? FreeDoubling => FindPlacement("Double Reward");

    private static AdsPlacementData? GoldDoubling => FindPlacement("Double Reward for Gold");

    /// Beginners get it without asking, and have nothing to choose.
    private static bool CanDouble => App.UserProfile is { PlayerLevel.Level: >= FirstLevelOfChoice } player && player.Id != UniqueId.Empty && !App.NetworkManager.OfflineMode;

    /// <summary>
    /// Matches the record's exact name. The result is null when the game data has no such
    /// placement, which IsLeft counts as nothing left.
    /// </summary>
    private static AdsPlacementData? FindPlacement(string name) => GameData.Current.AdsPlacements.FirstOrDefault(placement => ((DataRecord)placement).Name == name);

    /// <summary>
    /// A placement without a state counts as used 0 times, so it is left as soon as its limit at
    /// the player's level is above 0.
    /// </summary>
    private static bool IsLeft(AdsPlacementData? placement) => placement != null && App.UserProfile is { } player
        && (player.GetAdsPlacementState(placement)?.CycleCount ?? 0) < placement.GetLimit(player.PlayerLevel.Level);

    private void ShowDoublings()
    {
        // Free goes before gold: if both are left, only the free button shows.
        var (isFree, isForGold) = (CanDouble && IsLeft(FreeDoubling), CanDouble && IsLeft(GoldDoubling));
        (_freeDouble.Active, _goldDouble.Active, _doubling.Active) = (isFree, isForGold && !isFree, isFree || isForGold);
        _freeDouble.Note = Texts.Free;
        if (!isForGold || App.UserProfile is not { } player)
            return;
        var cost = GoldDoubling!.CurrencyReward.HardCurrency;
        _goldDouble.ShowPrice(Store.Currency.Hard, cost);
        _goldDouble.Interactable = player.HardCurrency > cost;
    }

    /// Only what the server has counted is shown, and paid.
    private IEnumerator Double(AdsPlacementData? placement)
    {
        if (placement == null || App.UserProfile is not { } player)
            yield break;
        var answer = App.GetMetagameHandlerClient().GetExtraBattleReward(placement, App.ServerTime, Score);
        yield return answer;
        // Result is read only after the fault check. A failure or a refusal ends here, with the
        // profile untouched.
        if (answer.IsFaulted || !answer.Result)
            yield break;
        if (player.GetAdsPlacementState(placement) is { } state)
            state.CycleCount++;
        player.HardCurrency -= placement.CurrencyReward.HardCurrency;
        ShowProgress(isBefore: true);
        yield return Pause(0.1f);
        ShowProgress(isBefore: false);
        yield return Pause(FillTime);
        yield return Celebrate();
        ShowDoublings();
    }
}
