/*
 * Sends the player's requests for crates, the battle pack, the piggy bank, lucky draws and the
 * card and token shops. A method picks a route and the body fields, and hands them to a shared
 * helper such as Ask, AskFor or Tell, which gives back the task. Ask and AskFor yield a typed
 * record from the reply, while Tell yields only a bool. The two lucky draws go through Draw, which
 * also copies part of the reply into App.UserProfile before the caller sees the result.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Crates, the battle pack, the piggy bank, the lucky draw, and the shops for cards and tokens.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<ChestSlots?> GetChestSlots() => Ask<ChestSlots>(MetagameHandler.GetUserSlots, Hold.Nothing);

    /// <summary>
    /// The string "chest" goes to AskFor together with the result type, where the two opening calls
    /// pass "chestRewards" with ChestRewards. Change the string and the type together.
    /// </summary>
    public NetworkCoroutineTask<UserProfile.ChestSlot?> StartOpeningChest(int slotIndex) =>
        AskFor<UserProfile.ChestSlot>("chest", MetagameHandler.StartOpeningChest, ("slotIndex", slotIndex));

    public NetworkCoroutineTask<ChestRewards?> OpenChest(int slotIndex) =>
        AskFor<ChestRewards>("chestRewards", MetagameHandler.OpenChest, ("slotIndex", slotIndex));

    /// <summary>Opens a crate before its time, for gold.</summary>
    public NetworkCoroutineTask<ChestRewards?> OpenChestEarlier(int slotIndex) =>
        AskFor<ChestRewards>("chestRewards", MetagameHandler.OpenChestEarlier, ("slotIndex", slotIndex));

    /// <summary>Claims the crate for reviewing the game. Returns false when the player has already had it.</summary>
    public NetworkCoroutineTask<bool?> GiveReviewChest(int slotIndex) =>
        Ask<bool?>(
            MetagameHandler.GiveReviewReward, Hold.Profile,
            () => CreateUserIdMessage(("slotIndex", slotIndex)),
            static reply => reply["isGiven"]?.GetValue<bool>() ?? true);

    /// <summary>Returns null when the player has no battle pack.</summary>
    public NetworkCoroutineTask<BattlePack?> GetBattlePack() =>
        Ask(
            MetagameHandler.GetBattlePack, Hold.Nothing,
            () => CreateUserIdMessage(),
            static reply => Json.Read<BattlePack>(reply["battlePack"]));

    public NetworkCoroutineTask<BattlePackRewards?> OpenBattlePack() =>
        Ask<BattlePackRewards>(MetagameHandler.OpenBattlePack, Hold.Nothing);

    public NetworkCoroutineTask<PiggyBank?> GetPiggyBank() => Ask<PiggyBank>(MetagameHandler.GetPiggyBank, Hold.Profile);

    /// <summary>Draws once. <paramref name="type"/> is the payment: "free", "ticket" or "gold".</summary>
    public NetworkCoroutineTask<LuckDrawReward?> SingleLuckDraw(string type) => Draw(StoreHandler.SingleLuckDraw, ("type", type));

    /// <summary>
    /// Sends no "type", unlike SingleLuckDraw, so the payment can't be chosen here.
    /// </summary>
    public NetworkCoroutineTask<LuckDrawReward?> TenTimesLuckDraw() => Draw(StoreHandler.TenTimesLuckDraw);

    /// <summary>Claims the bonus for reaching a number of draws.</summary>
    public NetworkCoroutineTask<ClanWarRewards?> ClaimLuckDrawExtraRewards(string target) =>
        Ask<ClanWarRewards>(StoreHandler.ClaimLuckDrawExtraRewards, Hold.Profile, ("target", target));

    public NetworkCoroutineTask<PowerupShop?> GetPowerupShop() => Ask<PowerupShop>(StoreHandler.GetPowerupShop, Hold.Profile);

    public NetworkCoroutineTask<bool> BuyPowerup(UniqueId powerupId) =>
        Tell(StoreHandler.BuyPowerup, Hold.Profile, ("powerupId", powerupId));

    /// <summary>
    /// Combines two Hold flags, as ExchangeToken does; the two token shop calls should keep the
    /// same pair.
    /// </summary>
    public NetworkCoroutineTask<IntegralShopMetadata?> GetIntegralShopMetadata() =>
        Ask<IntegralShopMetadata>(IntegralStoreHandler.GetMetadata, Hold.Profile | Hold.WrittenLate);

    public NetworkCoroutineTask<ClanWarRewards?> ExchangeToken(UniqueId packId, int num) =>
        Ask<ClanWarRewards>(IntegralStoreHandler.ExchangeToken, Hold.Profile | Hold.WrittenLate, ("packId", packId), ("num", num));

    public NetworkCoroutineTask<PointsStoreData?> AskForPointsStoreMissions() =>
        Ask<PointsStoreData>(MetagameHandler.GetPointsStoreMissions, Hold.Profile);

    /// <summary>
    /// Yields only a bool, so a caller that needs the reward's content must get it by another
    /// request.
    /// </summary>
    [Unused]
    public NetworkCoroutineTask<bool> claimPointsStoreReward(string rewardId) =>
        Tell(MetagameHandler.ClaimPointsStoreReward, Hold.Profile, ("rewardId", rewardId));

    /// <summary>
    /// Both draws share this so that the profile is updated in one place. The lambda is static and
    /// captures nothing; it reaches the profile through App.
    /// </summary>
    private NetworkCoroutineTask<LuckDrawReward?> Draw(string route, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Profile, () => CreateUserIdMessage(body), static reply =>
        {
            // Reads the reply's root, not a member of it, so the reward and the "user" part come
            // from the same object.
            var drawn = Json.Read<LuckDrawReward>(reply);
            // Copies only when the reply carries a user and a profile is loaded. Otherwise the
            // profile stays as it is and the reward is still returned.
            if (drawn?.user is { } user && App.UserProfile is { } profile)
            {
                // Takes over the server's values instead of counting locally, so the profile
                // matches the draw just made.
                profile.engine = user.engine;
                profile.luckDrawStates = user.luckDrawStates!;
            }
            // Null when the reply could not be read as a reward, since the pattern above accepts a
            // null result.
            return drawn;
        });

    /// <summary>Marks opened crates as seen.</summary>
    public NetworkCoroutineTask<bool> SawCrates(IReadOnlyList<UniqueId> crateIds) =>
        Tell(StoreHandler.SawCrates, Hold.Nothing, ("crateIds", crateIds));
}
