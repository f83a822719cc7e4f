/*
 * Sends the account's requests through the shared Ask and Tell helpers, whose Hold flags decide
 * whether a request waits for the profile's lock and whether a refusal raises ProfileUpdateFailed.
 * Loading takes more steps: GetUserProfileTask first looks up the caller's IP address, then asks
 * for the account and lets ReadUserProfile complete the answer. GetLatestUserProfileTask repeats
 * that load until no change was sent meanwhile, judging by _openChanges and _changeCount, which
 * Ask maintains for requests with Hold.Change. A request that changes the profile needs that flag,
 * or a reload may miss its effect.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Engine.Web;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Services.Ads;
using IPAddress = System.Net.IPAddress;

namespace Duskroll.Server;

/// <summary>Requests that create, load and change the player's account.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>
    /// Longest wait for the address, measured on Clock.UnscaledTime. After it the account is
    /// requested with an empty address.
    /// </summary>
    private const float AddressEchoTimeout = 3;

    /// <summary>URL of a service that returns the caller's IP address as plain text. When empty, the server is sent no address.</summary>
    public string AddressEchoUrl { get; set; } = "";

    /// <summary>Creates an account and returns its private id.</summary>
    public NetworkCoroutineTask<UniqueId> CreateUser() =>
        Ask(UserHandler.CreateUser, Hold.Nothing, () => CreateMessage(), static reply => Member<UniqueId>(reply, "userId"));

    /// <summary>Loads the whole account.</summary>
    public NetworkCoroutineTask<UserProfile?> GetUserProfile(UniqueId userId) =>
        this.StartNetworkTask<UserProfile?>(GetUserProfileTask(userId));

    /// <summary>Like <see cref="GetUserProfile"/>, for a running game: waits for open changes, and loads again when new ones were made
    /// meanwhile, so that the result contains all of them.</summary>
    public NetworkCoroutineTask<UserProfile?> GetLatestUserProfile(UniqueId userId) =>
        this.StartNetworkTask<UserProfile?>(GetLatestUserProfileTask(userId));

    /// <summary>Loads the public profile of any player.</summary>
    public NetworkCoroutineTask<UserProfile?> GetPublicUserProfile(UniqueId publicId) =>
        Ask(UserHandler.GetUserPublicProfile, Hold.Nothing, () => CreateMessage(("publicUid", publicId)), UserOf);

    public NetworkCoroutineTask<bool> SetUserNickname(string name) =>
        Tell(UserHandler.SetUserNickname, Hold.ProfileElseResync, ("name", name));

    public NetworkCoroutineTask<bool> SetUserFlag(UniqueId flagId) =>
        Tell(UserHandler.SetUserCountryFlag, Hold.ProfileElseResync, ("flagId", flagId));

    /// <summary>
    /// Sent without the lock and not counted as a change, so a refusal only gives false and reloads
    /// nothing.
    /// </summary>
    public NetworkCoroutineTask<bool> SetPellix(string url) =>
        Tell(UserHandler.SetPellix, Hold.Nothing, ("url", url));

    public NetworkCoroutineTask<JsonObject?> GetPlayerStoredData()
    {
        // Created here and not in the lambda, so that a missing user throws to the caller at once
        // instead of inside the request's routine.
        var message = CreateUserIdMessage();
        return Ask<JsonObject>(UserHandler.GetPlayerStoredDate, Hold.Nothing, () => message);
    }

    /// <summary>Reloads the consumable items, after all pending requests that may add some.</summary>
    public NetworkCoroutineTask<bool> GetInventory() =>
        Ask(UserHandler.GetInventory, Hold.Profile, () => CreateUserIdMessage(), reply =>
        {
            // Read before the inventory is cleared: an answer without the member throws here and
            // leaves the old items in place.
            var items = Member<List<UserProfile.InventoryItem>>(reply, "inventoryItems");
            var inventory = App.UserProfile!.ConsumableInventory;
            inventory.Clear();
            inventory.AddBulk(items);
            return true;
        });

    /// <summary>
    /// The result is dropped; a refusal still shows, because it raises ProfileUpdateFailed.
    /// </summary>
    public void RefilEnergy() => Tell(UserHandler.RefilMyEnergyPlease, Hold.ProfileElseResync);

    public NetworkCoroutineTask<JsonObject?> SyncPacksStates() =>
        Ask<JsonObject>(UserHandler.SyncPacksStates, Hold.Profile, ("packsStates", App.UserProfile?.PacksStatesJson));

    public void ViewPurchaseReward() => Tell(UserHandler.ViewPurchaseReward, Hold.ProfileElseResync);

    /// <summary>
    /// The balances are read when the message is created, which is before the wait for the lock,
    /// since Hold.WrittenLate isn't set.
    /// </summary>
    public NetworkCoroutineTask<bool> WatchedAd(PlacementData id, DateTime watchedTime) =>
        Tell(UserHandler.WatchedAd, Hold.ProfileElseResync, () => CreateUserIdMessage(
            ("adid", id.UniqueId),
            ("softCurrency", SignedIn.SoftCurrency),
            ("hardCurrency", SignedIn.HardCurrency),
            ("energy", SignedIn.Energy),
            ("timestamp", watchedTime)));

    /// <summary>Answers the captcha that a suspected bot has to solve. Unlike with other requests, a lost connection is reported as an
    /// error.</summary>
    public CoroutineTask<BotDetectorCaptchaAnswer> ClearBotFlag(string captchaAnswer) =>
        this.StartTask<BotDetectorCaptchaAnswer>(Request(
            MetagameHandler.ClearBotFlag,
            Hold.Profile,
            () => CreateMessage(("userId", SignedIn.PublicId), ("answer", captchaAnswer)),
            reply => Json.Read<BotDetectorCaptchaAnswer>(reply)!,
            _ => new BotDetectorCaptchaAnswer()));

    public NetworkCoroutineTask<bool> ReportAbuse(UniqueId offenderPublicId, AbuseReason? reason, JsonObject? metadata)
    {
        List<(string, object?)> body = [("offenderPublicId", offenderPublicId)];
        // Optional members are left out when null, not sent as null. The reason is sent in camel
        // case: a value named FooBar becomes "fooBar".
        if (reason != null)
            body.Add(("reason", JsonNamingPolicy.CamelCase.ConvertName(reason.Value.ToString())));
        if (metadata != null)
            body.Add(("metadata", metadata));
        return Tell(MetagameHandler.ReportAbuse, Hold.Nothing, [.. body]);
    }

    /// <summary>Fills in missing times of a rented decal or pattern from its expiry.</summary>
    private static void Complete(UserProfile.RentedCustom custom, TankCustomsData? definition)
    {
        // Only missing times are filled in; those that the server sent are kept.
        custom.expiresAtNoVip ??= custom.expiresAt;
        // A rental that expires on the 10th and lasts 7 days counts as bought on the 3rd. Without
        // a definition the duration is unknown, and the current time is used.
        custom.boughtTime ??= definition == null ? Host.Current.Clock.UtcNow : custom.expiresAt - definition.Duration;
    }

    /// <summary>
    /// Throws InvalidDataException when the answer has no "user", so callers that allow for that
    /// must test first.
    /// </summary>
    private static UserProfile UserOf(JsonObject reply) => Member<UserProfile>(reply, "user");

    /// <summary>
    /// Changes the given profile in place and returns the same object. Missing lists count as
    /// empty.
    /// </summary>
    private static UserProfile ReadCustoms(UserProfile user)
    {
        foreach (var decal in user.decals ?? [])
            Complete(decal, App.UserProfileData.TankDecals.Get(decal.decalId));
        foreach (var pattern in user.patterns ?? [])
            Complete(pattern, App.UserProfileData.TankPatterns.Get(pattern.patternId));
        return user;
    }

    private static UserProfile ReadUserProfile(JsonObject reply)
    {
        var user = ReadCustoms(UserOf(reply));
        // The clan war stands beside "user" in the answer, not in it. Its key is required, but a
        // null value keeps what the user's own data hold.
        user.clanWar = Member<UserProfile.ClanWar?>(reply, "clanWar") ?? user.clanWar;
        // Read from the top level of the answer, whose members include the dates.
        user.clanWarDate = Json.Read<ClanWarDate>(reply);
        return user;
    }

    private IEnumerator GetUserProfileTask(UniqueId userId)
    {
        // Without a URL there is no request, and the wait below ends at once. Otherwise the
        // request is disposed when the routine ends, even if it hasn't answered in time.
        using var echo = AddressEchoUrl == "" ? null : new WebRequest(AddressEchoUrl).Send();
        var end = Clock.UnscaledTime + AddressEchoTimeout;
        yield return Wait.While(() => echo is { IsDone: false } && Clock.UnscaledTime < end);
        // A proxy or captive portal may answer with its own page instead.
        var address = echo is { IsSuccess: true } && IPAddress.TryParse(echo.Text.Replace("\n", ""), out var told) ? told.ToString() : "";
        // The lost requests are noted once, so that the message and the reading of its answer
        // refer to the same ones, even if others are lost meanwhile.
        var (lost, asked) = (Host.Get<LostAnswers>(), Host.Get<LostAnswers>().Requests);
        var answer = Ask(
            UserHandler.GetUser,
            Hold.Nothing,
            () => CreateMessage(
            [
                ("userId", userId), ("ipAddress", address), ("tz", App.GetMinutesTimeZone()),
                .. asked == null ? [] : new (string, object?)[] { ("lostRequests", asked) },
            ]),
            reply =>
            {
                // An accepted answer without a user gives null. ReadUserProfile would throw on it.
                if (reply["user"] == null)
                    return null;
                lost.Read(reply, asked);
                var user = ReadUserProfile(reply);
                // The profile in play takes over from the loaded one only if both belong to the
                // same account; loading another account leaves it alone.
                if (App.UserProfile is { } player && player.Id == userId)
                    player.TakeMissionsPay(user);
                return user;
            });
        yield return answer;
        // Passes a failed request on to the caller, so that it isn't mistaken for an account that
        // doesn't exist, which gives null.
        if (answer.Exception != null)
            answer.Rethrow();
        yield return answer.Result;
    }

    private IEnumerator GetLatestUserProfileTask(UniqueId userId)
    {
        NetworkCoroutineTask<UserProfile?> answer;
        int changes;
        do
        {
            // Passes at once when no change is open. A change that failed also counts as finished.
            yield return Wait.Until(() => _openChanges.TrueForAll(static change => change.IsFinished));
            // Noted before the request is sent: if the count is 5 here and a purchase during the
            // load makes it 6, the loop waits for that purchase and loads again.
            changes = _changeCount;
            answer = GetUserProfile(userId);
            yield return answer;
            answer.Rethrow();
        }
        while (changes != _changeCount);
        yield return answer.Result;
    }
}
