using System.Collections;
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Battle.Entry;

/// <summary>Remembers where the player's last online battle is fought, for each player of this machine: when the game was closed in
/// the middle of it, the menus can offer the way back.</summary>
public sealed class BattleReconnectManager : Manager<BattleReconnectManager>
{
    private const int UsualSeconds = 180;
    private const int NoPort = -1;

    private bool _isFighting;
    private bool _hasBegun;
    private GameHud? _hud;

    /// <summary>A battle may still go on, at this address. It is told once a visit to the menus, as soon as somebody listens.</summary>
    public event Action<string>? BattleReconnectEvent;

    /// <summary>The last battle ended with the servers of this machine, when the game was closed in it. It is told once.</summary>
    public event Action? BattleBrokeOff;

    /// <summary>The tank was in that battle, which costs its fuel once.</summary>
    public static bool IsPaid => Preferences.GetInt(KeyOf("lastBattlePaidKey")) != 0;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>A battle ends with the servers that it was found through. Those of this machine come and go with the game.</summary>
    private static string Servers => App.HasEnv ? $"{App.Env.HostUrl}:{App.Env.Port}" : "";

    public static string GetLastBattleHostKey() => KeyOf("lastBattleHostKey");

    public static string GetLastBattlePortKey() => KeyOf("lastBattlePortKey");

    public static string GetLastBattleTimestampKey() => KeyOf("lastBattleTimestampKey");

    public static string GetLastBattleSecsDurationKey() => KeyOf("lastBattleSecsDurationKey");

    public static bool ThereIsOnGoingBattle() =>
        Preferences.GetText(GetLastBattleHostKey()).Length > 0 && Preferences.GetText(KeyOf("lastBattleServersKey")) == Servers
        && DateTime.TryParse(
            Preferences.GetText(GetLastBattleTimestampKey()), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var begin)
        && (App.ServerTime - begin).TotalSeconds < Preferences.GetInt(GetLastBattleSecsDurationKey(), UsualSeconds);

    /// <summary>What he fights there, and with which squad: who was closed out knows neither any more, and "Again" asks for both.</summary>
    public static void RecallFight()
    {
        if (Json.Read<Fight>(Preferences.GetText(KeyOf("lastBattleFightKey"), "null")) is { } fight)
            App.LastFight = (fight.mode, fight.squad);
    }

    public void OnBattleSceneLoaded(PlayData data)
    {
        var network = App.NetworkManager;
        // Nobody can come back to a battle that this run decides itself.
        if (App.UserProfile == null || network.OfflineMode)
            return;
        (_isFighting, _hasBegun, _hud) = (true, false, null);
        // Who comes back finds the battle as old as it is: it doesn't begin again.
        if (ThereIsOnGoingBattle() && Preferences.GetText(GetLastBattleHostKey()) == network.Address
            && Preferences.GetInt(GetLastBattlePortKey(), NoPort) == network.Port)
            return;
        Preferences.Set(KeyOf("lastBattlePaidKey"), 0);
        Preferences.Set(
            KeyOf("lastBattleFightKey"), Json.Text(new Fight { mode = App.LastFight.Mode, squad = App.LastFight.Squad }));
        Preferences.Set(GetLastBattleSecsDurationKey(), data.GetGameRulesInfo().TimeSeconds);
        Keep(network.Address, network.Port, App.ServerTime);
    }

    public void OnMenusLoaded(App.MenusScreen menu) => StartRoutine(Announce());

    public void OnPlayerWithdraw()
    {
        _isFighting = false;
        Keep("", NoPort, App.ServerTime.AddHours(-1));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.BattleSceneLoaded += OnBattleSceneLoaded;
        App.MenusLoaded += OnMenusLoaded;
    }

    /// <summary>A battle that has ended is none to come back to.</summary>
    protected override void OnFrame()
    {
        if (!_isFighting)
            return;
        // The overlay, with the way out of the battle, comes after the map.
        if (_hud == null && Host.Scenes.Find<GameHud>() is { } hud)
        {
            _hud = hud;
            hud.PlayerWithdrewBattle += OnPlayerWithdraw;
        }
        if (App.NetworkManager.Result != null)
        {
            OnPlayerWithdraw();
        }
        else if (!_hasBegun && App.NetworkManager.ClientState.Started)
        {
            _hasBegun = true;
            Preferences.Set(KeyOf("lastBattlePaidKey"), 1);
            Preferences.Save();
        }
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= OnMenusLoaded;
        if (App.IsValid)
            App.BattleSceneLoaded -= OnBattleSceneLoaded;
        base.OnDestroyed();
    }

    private static string KeyOf(string name) => $"{App.UserProfile?.PublicId ?? UniqueId.Empty}-{name}";

    private static void Keep(string host, int port, DateTime time)
    {
        Preferences.Set(GetLastBattlePortKey(), port);
        Preferences.Set(GetLastBattleHostKey(), host);
        Preferences.Set(KeyOf("lastBattleServersKey"), Servers);
        Preferences.Set(GetLastBattleTimestampKey(), time.ToString("O", CultureInfo.InvariantCulture));
        Preferences.Save();
    }

    private IEnumerator Announce()
    {
        if (Preferences.GetText(GetLastBattleHostKey()).Length > 0 && Preferences.GetText(KeyOf("lastBattleServersKey")) != Servers)
        {
            yield return Wait.Until(() => BattleBrokeOff != null);
            if (IsPaid)
                BattleBrokeOff!.Invoke();
            OnPlayerWithdraw();
        }
        if (!ThereIsOnGoingBattle())
            yield break;
        var address = $"{Preferences.GetText(GetLastBattleHostKey())}:{Preferences.GetInt(GetLastBattlePortKey(), NoPort)}";
        yield return Wait.Until(() => BattleReconnectEvent != null);
        BattleReconnectEvent!.Invoke(address);
    }

    /// <summary>As it is kept.</summary>
    private sealed class Fight
    {
        public UniqueId mode;
        public FriendlyBattleParty.Party? squad;
    }
}
