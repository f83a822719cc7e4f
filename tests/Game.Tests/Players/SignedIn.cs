using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.LocalServer.Content;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Tests.Players;

/// <summary>A run with a signed-in player, a clock that the test owns, and a server that only records requests.</summary>
internal sealed class SignedIn : IDisposable
{
    private readonly Host _host;
    private readonly Host.Scope _scope;

    public SignedIn(bool filled = true)
    {
        _host = new Host(Time);
        _scope = _host.Enter();
        ServerTexts.Open(_host);
        _host.Put<IProfileServer>(new Server(this));
        _host.Get<Analytics.Reports>().Reported += (name, values) => Reports.Add($"{name}({string.Join(", ", values)})");
        if (filled)
            App.InitializeUserProfile(Newcomer());
        else
            App.UserProfile = new LocalProfile(Data, UniqueId.Generate(), UniqueId.Generate(), default, default);
        Requests.Clear();
    }

    public ManualTime Time { get; } = new();

    public DateTime Now => App.ServerTime;

    public UserLocalProfileData Data => App.UserProfileData;

    public LocalProfile Profile => App.UserProfile!;

    /// <summary>Requests that the profile sent to the server.</summary>
    public List<string> Requests { get; } = [];

    public List<string> Reports { get; } = [];

    /// <summary>A player after some weeks, who owns some of most things. Changes to the game's content don't affect this profile.</summary>
    public static JsonObject NewcomerJson()
    {
        using var document = typeof(SignedIn).Assembly.GetManifestResourceStream("player.json")!;
        return Json.Parse(new StreamReader(document).ReadToEnd())!.AsObject();
    }

    public static UserProfile Newcomer() => Json.Read<UserProfile>(NewcomerJson())!;

    /// <summary>Creates a record with these stored members.</summary>
    public static T Record<T>(string members)
        where T : class, new() =>
        With(new T(), members);

    public static T With<T>(T record, string members)
        where T : class
    {
        Json.Overwrite(record, Json.Parse(members)!.AsObject());
        return record;
    }

    /// <summary>Creates a pack with these members and contents.</summary>
    public static PackItemData Pack(string members, params ClaimableFactoryData[] contents)
    {
        var pack = Record<PackItemData>(members);
        With(pack, $$"""{ "_uniqueId": "{{UniqueId.Generate()}}" }""");
        pack.ClaimablesFactories = [.. contents];
        App.Packs.Add(pack);
        return pack;
    }

    /// <summary>Claims an item as the store does when an order completes.</summary>
    public void ClaimByStore(Store.IBuyable buyable, Store.Currency paidWith = Store.Currency.Iap)
    {
        (Store.CurrentBuyable, App.Store.CurrentCurrency) = (buyable, paidWith);
        Profile.Claim(buyable);
        Store.CurrentBuyable = null;
    }

    public void Pass(TimeSpan time) => Time.Advance(time);

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    /// <summary>Delivers the server's answer to the activity logs.</summary>
    public Action? Answer { get; private set; }

    private sealed class Server(SignedIn run) : IProfileServer
    {
        public void GetInventory() => run.Requests.Add("inventory");

        public void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) => run.Requests.Add("ammo " + string.Join(",", ammos));

        public void UpdatePlayerClan() => run.Requests.Add("clan");

        public void SyncPacksStates() => run.Requests.Add("packs");

        public void SyncActivityLogs(Action answered)
        {
            run.Requests.Add("logs");
            run.Answer = answered;
        }
    }
}
