/*
 * Reports how far a player has come in the tutorials, one method per step. Steps reach up to three
 * channels: the loggers through ReportOnce, the services through SendToServicesOnce, and user
 * tracking through Track; SendStep combines the last two. SendToServicesOnce stores a flag under
 * the event's name, so a name is both what is reported and what blocks a repetition. No method
 * checks that earlier steps were reported, so the order is up to the callers.
 */
using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Tracking;

// Events about the tutorial.
public static partial class Analytics
{
    /// <summary>
    /// The event is named after the method. Renaming the method would change the event and its
    /// stored flag, and installations would send it again.
    /// </summary>
    public static void StartTutorial() => SendStep(nameof(StartTutorial));

    /// <summary>Reports a completed step of the first battle, from 0 to 4.</summary>
    public static void TutorialStep(int step) => SendStep($"TutorialStep{step}");

    /// <summary>
    /// Goes to the loggers and the services, but not to user tracking.
    /// </summary>
    public static void FinishTutorial()
    {
        ReportOnce(nameof(FinishTutorial));
        SendToServicesOnce(nameof(FinishTutorial));
    }

    [Unused]
    public static void StartBattleTutorial() => ReportOnce("StartTutorialBattle");

    [Unused]
    public static void TutorialBattleStep(int step) => ReportOnce($"TutorialBattleStep{step}");

    public static void TutorialBattleEnterScope() => ReportOnce(nameof(TutorialBattleEnterScope));

    public static void TutorialBattleExitScope() => ReportOnce(nameof(TutorialBattleExitScope));

    [Unused]
    public static void FinishBattleTutorial(bool timeout) => ReportOnce(nameof(FinishBattleTutorial), ("timout", timeout));

    public static void EnterPlayerCreatLoading() => SendStep(nameof(EnterPlayerCreatLoading));

    public static void EnterMainMenuFirstTime() => SendStep(nameof(EnterMainMenuFirstTime));

    public static void TutorialFirstBattle() => SendStep(nameof(TutorialFirstBattle));

    public static void FinishFirstBattle() => SendStep(nameof(FinishFirstBattle));

    public static void PlayerUpgradeToLevel(int level)
    {
        // Each level has its own name and flag, so level 5 is sent once as PlayerUpgradeToLevel5.
        SendToServicesOnce($"PlayerUpgradeToLevel{level}");
        // Only level 2 is tracked as well, and no flag guards that call.
        if (level == 2)
            Track($"PlayerUpgradeToLevel{level}");
    }

    /// <summary>The player has chosen a name. Days of play are counted from here.</summary>
    public static void EditUserTutorialDone()
    {
        // Stored in an invariant format, so the text doesn't depend on the device's language.
        // Another call overwrites the date and restarts the count.
        Host.Current.Get<Preferences>().Set(BeginKey, Today.ToString(DateFormat, CultureInfo.InvariantCulture));
        SendStep(nameof(EditUserTutorialDone));
    }

    public static void FinishOpenChestTuroial() => SendToServicesOnce(nameof(FinishOpenChestTuroial));

    public static void MetagameTutorial1() => ReportOnce("Tutorial1_BackMetagame");

    [Unused]
    public static void MetagameTutorial2() => Report("Tutorial8_DialogBuyTank");

    [Unused]
    public static void MetagameTutorial3() => ReportOnce("Tutorial9_TankBought");

    /// <summary>
    /// The numbers in these methods' names differ from those in the events: this one reports
    /// Tutorial6. Go by the event when reading the figures.
    /// </summary>
    public static void MetagameTutorial4() => ReportOnce("Tutorial6_DialogEnterBattle");

    public static void MetagameTutorial5() => ReportOnce("Tutorial7_ArrowEnterBattle");

    public static void MetagameTutorial6() => ReportOnce("Tutorial2_ArrowEnterUpgrades");

    /// <summary>
    /// This step and the next two go to the services, so their flags are kept in Preferences.
    /// </summary>
    public static void MetagameTutorial7() => SendToServicesOnce("Tutorial3_DialogUpgrades");

    public static void MetagameTutorial8() => SendToServicesOnce("Tutorial4_UpgradeBought");

    public static void MetagameTutorial9() => SendToServicesOnce("Tutorial5_UpgradeClaim");

    [Unused]
    public static void MetagameTutorial10() => ReportOnce("Tutorial10_ArrowOpenProfile");

    [Unused]
    public static void MetagameTutorial11() => ReportOnce("Tutorial11_ArrowRename");

    [Unused]
    public static void MetagameTutorial12() => ReportOnce("Tutorial12_ArrowChangeFlag");

    public static void MetagameTutorialTechTree() => ReportOnce("Tutorial_TechTree");

    public static void FinishTechTreeTutorial() => ReportOnce(nameof(FinishTechTreeTutorial));

    /// <summary>
    /// The event's name differs from the method's by one letter, so nameof can't replace the text.
    /// </summary>
    public static void FinishPowerUpsTutorial() => ReportOnce("FinishPowerUpTutorial");

    public static void FinishAmmoTutorial() => ReportOnce(nameof(FinishAmmoTutorial));

    public static void FinishBattlePackTutorial() => ReportOnce(nameof(FinishBattlePackTutorial));

    public static void FinishInventoryConsumeTutorial() => ReportOnce(nameof(FinishInventoryConsumeTutorial));

    /// <summary>
    /// The two channels can differ in their counts: the services get a step once per installation,
    /// while Track sends it at each call but only when a profile exists.
    /// </summary>
    private static void SendStep(string name)
    {
        SendToServicesOnce(name);
        Track(name);
    }
}
