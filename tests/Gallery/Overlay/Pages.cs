/*
 * Shows the battle's interface in chosen states. The overlay pages yield captioned widgets for the
 * grid of OverlayPage, set up by small helpers. The report pages share ReportPage.Make, which
 * signs a player in, fills the results window with a victory and then calls Happen, where
 * subclasses replace what their case needs before the window enters the scene. Some of them also
 * write to the state in App, which isn't part of the page.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Gallery.Windows;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Social.Legions;

namespace Duskroll.Gallery.Overlay;

internal sealed class FeedsPage : OverlayPage
{
    public override string Name => "overlay/feeds";

    protected override Vector2 Cell => new(900, 300);

    protected override IEnumerable<Widget> Parts()
    {
        var style = Look.Strong with { Size = 24 };
        yield return Show("one line", Fill(new TextFeed(4, () => new TextFeedLine(style)), "Mara <size=20>destroyed</size> Vex"));
        // Gets four lines, the number given to the feed's constructor, among them a very long
        // nickname and nested tags.
        yield return Show(
            "full, from the right",
            Fill(
                new TextFeed(4, () => new TextFeedLine(style)) { Align = Anchor.TopRight },
                "<color=#30D7FF>Mara</color><color=#30D7FF> + Ilan</color> <size=20>destroyed</size> <color=#FF5D00>Vex</color>",
                "<color=#FF5D00>Rook_17</color> <size=20>destroyed</size> <color=#30D7FF>Ilan</color>",
                "<color=#30D7FF>A very long nickname with many letters</color> <size=20>destroyed</size> <color=#FF5D00>Zigzag</color>",
                "Second Gear <size=20><color=#E5484D>has left</color></size>"));
        yield return Show(
            "chat, news of the room",
            Fill(
                new TextFeed(4, () => new TextFeedLine(style)),
                "<color=#30D7FF>Mara</color>: Cover me!",
                "<color=#FF5D00>Rook_17</color>: Well played",
                "<color=#30D7FF>Ilan</color> <size=20>has joined</size>"));
    }

    private static TextFeed Fill(TextFeed feed, params string[] lines)
    {
        foreach (var line in lines)
            feed.AddLine(line);
        return feed;
    }
}

internal sealed class AmmoPage : OverlayPage
{
    public override string Name => "overlay/ammo";

    protected override Vector2 Cell => new(215, 180);

    protected override IEnumerable<Widget> Parts()
    {
        // Each kind of ammo gets a cell with 12 left, and all but the standard ones a second cell
        // with 0.
        foreach (var ammo in GameData.Current.Ammo)
        {
            yield return Show(ammo.Title, Slot(ammo, 12));
            if (!ammo.Standard)
                yield return Show("none left", Slot(ammo, 0));
        }
    }

    private static AmmoSlot Slot(AmmoData ammo, int amount)
    {
        var slot = new AmmoSlot();
        slot.Setup(ammo);
        slot.Refresh(amount);
        return slot;
    }
}

internal sealed class SightsPage : OverlayPage
{
    public override string Name => "overlay/sights";

    protected override Vector2 Cell => new(290, 240);

    protected override IEnumerable<Widget> Parts()
    {
        // The format has sections for positive, negative and zero: 0.15 becomes "+15%", -0.35
        // "-35%" and 0 plain "0".
        foreach (var bonus in new[] { -0.35f, 0, 0.15f, 0.35f })
            yield return Show(
                $"damage {bonus:+0%;-0%;0}",
                new Reticle(Reticle.Shape.Aim) { Color = SightAim.InterpolateSightColor(bonus, true) });
        yield return Show(
            "loading",
            new Reticle(Reticle.Shape.Aim) { Color = SightAim.InterpolateSightColor(0, false) },
            new RingGauge(47, 6) { Value = 0.4f, Color = Look.AmberDark });
        yield return Show("a friend", new Reticle(Reticle.Shape.Friend) { Color = Look.Ally });
        foreach (var (name, team, energy) in new[]
        {
            ("friend", GameTeam.A, 900), ("enemy", GameTeam.B, 400), ("nobody's", GameTeam.None, 1000),
        })
            yield return Show(name, Bar(team, energy, false));
        yield return Show("to take revenge on", Bar(GameTeam.B, 700, true));
    }

    /// <summary>
    /// Revenge decides more than the icon: it also adds a clan and picks another flag. Only team A
    /// gets a skill. The game data must have flags 4 and 9 and skill 2.
    /// </summary>
    private static EnergyBar Bar(GameTeam team, int energy, bool revenge)
    {
        var bar = new EnergyBar();
        // The bar gets 1000 first and then the energy to show, so 400 reaches it as a loss of 600,
        // while 1000 changes nothing.
        bar.SetEnergy(1000);
        bar.SetEnergy(energy);
        bar.SetUserNick("Rook_17");
        bar.SetUserClan(revenge ? "OWL" : null);
        bar.SetUserFlag(GameData.Current.Flags[revenge ? 4 : 9]);
        bar.SetUserSkill(team == GameTeam.A ? GameData.Current.Skills[2] : null);
        bar.SetTeam(team);
        bar.SetRevengeIcon(revenge);
        bar.Visual.Active = true;
        return bar;
    }
}

internal sealed class StickPage : OverlayPage
{
    public override string Name => "overlay/controls";

    protected override Vector2 Cell => new(600, 480);

    protected override IEnumerable<Widget> Parts()
    {
        yield return Show("at rest", new VirtualJoystick { Anchor = Anchor.Fill });
        var pushed = new VirtualJoystick { Anchor = Anchor.Fill };
        // Parts runs before the stick has a parent, so its bounds are asked for only 0.1 seconds
        // later, when it has its place in the grid. The target is relative to the centre and so
        // doesn't depend on the cell.
        pushed.After(0.1f, () => pushed.UpdateThumbPos(pushed.Placement.GetBounds().Centre + new Vector2(60, 90)));
        yield return Show("pushed", pushed);
    }
}

internal sealed class ConnectionPage : OverlayPage
{
    public override string Name => "overlay/connection";

    /// <summary>
    /// Naming the window lets Pages find this page by it, and keeps Pages from adding a default
    /// page for the same window.
    /// </summary>
    public override Type Window => typeof(GameErrorPopup);

    protected override Vector2 Cell => new(900, 480);

    protected override IEnumerable<Widget> Parts()
    {
        // This state has an error, but is neither started nor has a token. The two made by Lost
        // are started and have a token, and differ only in status.
        yield return Show(
            "lost for good",
            Popup(new ClientState { Status = ClientState.StatusType.Disconnected, Error = new(ClientError.ErrorType.Error, 3) }));
        yield return Show("lost", Popup(Lost(ClientState.StatusType.Disconnected)));
        yield return Show("coming back", Popup(Lost(ClientState.StatusType.Reconnecting)));

        static ClientState Lost(ClientState.StatusType status) => new() { Status = status, Started = true, ReconnectionToken = "x" };
    }

    private static GameErrorPopup Popup(ClientState state)
    {
        // With CoversGround on, Overlaps would take each popup for a full screen and forget the
        // texts of the cells before it.
        var popup = new GameErrorPopup { CoversGround = false };
        popup.Setup(state);
        popup.Object.Active = true;
        return popup;
    }
}

internal class ReportPage : GalleryPage
{
    public override string Name => "overlay/report";

    public override Type Window => typeof(BattleResultsWindow);

    public override float ShotAfter => 5;

    /// <summary>
    /// Called when outcome, reward and piggy bank are set but the window isn't in the scene yet, so
    /// what an override sets replaces the defaults. The base page keeps them.
    /// </summary>
    protected virtual void Happen(BattleResultsWindow report)
    {
    }

    /// <summary>
    /// Premium amounts are one and a half times the usual ones, such as 240 and 360. The slot is
    /// where the crate goes; NoRoomPage passes -1. Throws if the game data has no chest named "Gold
    /// Crate".
    /// </summary>
    protected static EndGameReward MakeReward(int slot) => new()
    {
        SoftCurrency = 240, SoftCurrencyPremium = 360, SoftPacks = 72, SoftPacksPremium = 108, HardPacks = 1, GasPacks = 1,
        LocalTechPoints = 16, LocalTechPointsPremium = 24,
        GlobalTechPoints = 2, GlobalTechPointsPremium = 3,
        Prize = new(GameData.Current.Chests.First(static chest => ((DataRecord)chest).Name == "Gold Crate"), slot),
    };

    public override void Make(Scene scene)
    {
        // Comes first because overrides of Happen use App.UserProfile without a check for null.
        Veteran.SignIn();
        var report = new BattleResultsWindow { Active = false };
        var stats = new BattleStats
        {
            Kills = 4, Deaths = 1, Score = 115, Combos = 2, OneShotKills = 1, RevengeKills = 1, DamageInflicted = 3180,
            DistanceDriven = 1840,
        };
        // With the ten hits below, 10 of 14 shots hit, about 71%.
        for (var i = 0; i < 14; i++)
            stats.AddShot(AmmoData.StandardAmmoId);
        for (var i = 0; i < 10; i++)
            stats.AddHit(AmmoData.StandardAmmoId, 30);
        report.Init(stats);
        // Gives the scene the map's blurred picture. The map is looked up by name, and First
        // throws if the name is gone from the data.
        scene.Add(new MapInfo
        {
            BlurredImage = GameData.Current.Maps.First(static map => ((DataRecord)map).Name == "Harvest Ridge").BlurredThumbnail,
        });
        report.SetOutcome(185, 115, isTeams: true, "Team Battle", "Harvest Ridge");
        report.SetReward(MakeReward(slot: 0));
        // The manager is shared, so a new state is applied before the deposit: the bank then
        // starts the same whichever pages were shown before.
        PiggyBankManager.Instance!.Apply(new());
        PiggyBankManager.Instance.BattleDeposit(App.ServerTime);
        Happen(report);
        scene.Add(new Canvas { Children = [report] });
        // The window was created inactive and is shown only now that a canvas holds it.
        report.After(0.02f, report.Show);
    }
}

internal sealed class DefeatPage : ReportPage
{
    public override string Name => "overlay/report-defeat";

    public override void Make(Scene scene)
    {
        // Opened before the base builds the page, so billing is there when Happen allows a pack.
        Duskroll.LocalServer.TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Happen(BattleResultsWindow report)
    {
        // Replaces the victory that Make has set: 85 to 120 is a defeat. The new reward has no
        // prize, so no crate either.
        report.SetOutcome(85, 120, isTeams: true, "Team Battle", "Harvest Ridge");
        report.SetReward(new EndGameReward
        {
            SoftCurrency = 120, SoftCurrencyPremium = 180, SoftPacks = 48, SoftPacksPremium = 72, GasPacks = 5, LocalTechPoints = 8,
            LocalTechPointsPremium = 12, GlobalTechPoints = 1, GlobalTechPointsPremium = 2,
        });
        App.CanShowPack = true;
    }
}

/// <summary>The player's legion is at war.</summary>
internal sealed class WarReportPage : ReportPage
{
    public override string Name => "overlay/report-war";

    protected override void Happen(BattleResultsWindow report)
    {
        // The profile and the war name the same legion, and the war ends two days from the
        // server's time, so it is still on whenever the page is opened.
        App.UserProfile!.PlayerClan = new() { Clan = new() { name = "Night Column" } };
        App.ClanWar = new()
        {
            valid = true, endDate = App.ServerTime.AddDays(2), clanName = "Night Column",
            clanBadgeBg = App.ClanBadgeBackgrounds[0].UniqueId, clanBadgePattern = App.ClanBadgePatterns[0].UniqueId,
        };
    }
}

/// <summary>The player has no room for another crate.</summary>
internal sealed class NoRoomPage : ReportPage
{
    public override string Name => "overlay/report-no-room";

    protected override void Happen(BattleResultsWindow report)
    {
        // The VIP date is cleared before the reward is set again, now with slot -1 in place of 0.
        App.UserProfile!.VipEndingDate = default;
        report.SetReward(MakeReward(slot: -1));
    }
}

/// <summary>Recommends another game, because there is no other offer.</summary>
internal class OtherGamePage : ReportPage
{
    public override string Name => "overlay/report-other-game";

    /// <summary>
    /// Later than the 4.5 seconds after which Recommend shows its panel, so that a picture can
    /// contain it.
    /// </summary>
    public override float ShotAfter => 6;

    protected override void Happen(BattleResultsWindow report)
    {
        // Leaves out packs and prize, unlike the reward of the base page.
        report.SetReward(new EndGameReward
        {
            SoftCurrency = 120, SoftCurrencyPremium = 180, LocalTechPoints = 8, LocalTechPointsPremium = 12, GlobalTechPoints = 1,
            GlobalTechPointsPremium = 2,
        });
        Recommend(report);
    }

    /// <summary>
    /// The manager is initialised before the panel is shown. The panel is looked up at once, not
    /// after the delay, and is still hidden then, hence the search among inactive objects.
    /// </summary>
    protected static void Recommend(BattleResultsWindow report)
    {
        App.FakePellixManager.Init();
        report.After(4.5f, report.GetBelow<PellixPanel>(inactive: true)!.Show);
    }
}

internal sealed class OtherGameAndCratePage : OtherGamePage
{
    public override string Name => "overlay/report-other-game-crate";

    /// <summary>
    /// Doesn't call the parent's Happen, which would replace the reward: the crate from
    /// ReportPage.Make stays beside the recommendation.
    /// </summary>
    protected override void Happen(BattleResultsWindow report) => Recommend(report);
}

/// <summary>
/// Adds a promotion to the victory of the base page, whose outcome and reward stay.
/// </summary>
internal sealed class PromotionPage : ReportPage
{
    public override string Name => "overlay/promotion";

    protected override void Happen(BattleResultsWindow report) => report.RankedUp();
}

/// <summary>
/// Adds a new level to the same victory, without a promotion.
/// </summary>
internal sealed class NewLevelPage : ReportPage
{
    public override string Name => "overlay/new-level";

    protected override void Happen(BattleResultsWindow report) => report.LeveledUp();
}
