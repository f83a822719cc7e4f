namespace Duskroll.Tutorial.Windows;

/// <summary>Topics of Wren's messages. Some values are no longer used, but keep their numbers.</summary>
public enum TutorialPhase
{
    FirstSession2,
    FirstSession3,
    FirstSession4,
    Armory1,
    Armory2,
    Armory3,
    Rename,
    Customs1,
    Customs2,
    Duroz1,
    DailyMission,
    League1,
    Chests,
    PowerUps,
    ClanTutorial,
    TechTree,
    Inventory,
    Ammo,
    BattlePack,
    FreeBuff,
    MultiPacksBuyTank,
}
