/*
 * Holds flags for which tutorials the player has been through, in two ways of writing them. A
 * "Done" setter is for progress made while playing: through Set it stores the value and raises the
 * matching event if the value differs. A "Finished" setter stores into the same field through
 * Change and raises no event, so a state that is already known can be loaded without subscribers
 * reacting. The first tutorial departs from this pattern, because it keeps a second flag and
 * grants a reward. The last few properties have a single setter and no event.
 */
namespace Duskroll.Players;

// Tutorials that the player has seen. Setting "Done" notifies the server and subscribers, setting "Finished" applies the server's value.
public sealed partial class LocalProfile
{
    private bool _tutorialDone;
    /// <summary>
    /// Kept apart from _tutorialDone so that the reward isn't repeated: it stays true even if
    /// TutorialDone is set back to false.
    /// </summary>
    private bool _tutorialFinished;
    private bool _customsTutorialDone;
    private bool _durozTutorialDone;
    private bool _battleTutorialDone;
    private bool _legionTutorialDone;
    private bool _leagueTutorialDone;
    private bool _techTreeTutorialDone;
    private bool _chestsTutorialDone;
    private bool _powerUpsTutorialDone;
    private bool _inventoryTutorialDone;
    private bool _consumeTutorialDone;
    private bool _editUserTutorialDone;
    private bool _ammoTutorialDone;
    private bool _battlePackTutorialDone;
    /// <summary>
    /// A level instead of a flag, so the tutorial can count as seen for one level and still be due
    /// for a higher one.
    /// </summary>
    private int _lastLevelClanTutorialDone;
    private bool _viewPurchaseRewardDone;

    public event Action? TutorialDoneChanged;

    public event Action? CustomsTutorialDoneChanged;

    public event Action? DurozTutorialDoneChanged;

    public event Action? BattleTutorialDoneChanged;

    public event Action? LegionTutorialDoneChanged;

    public event Action? LeagueTutorialDoneChanged;

    public event Action? TechTreeTutorialDoneChanged;

    public event Action? ChestsTutorialDoneChanged;

    public event Action? PowerUpsTutorialDoneChanged;

    public event Action? InventoryTutorialDoneChanged;

    public event Action? ConsumeTutorialDoneChanged;

    public event Action? EditUserTutorialDoneChanged;

    public event Action? AmmoTutorialDoneChanged;

    public event Action? BattlePackTutorialDoneChanged;

    public event Action? LastLevelClanTutorialDoneChanged;

    public event Action? ViewPurchaseRewardChanged;

    /// <summary>The first battles. Completing them is rewarded once.</summary>
    public bool TutorialDone
    {
        get => _tutorialDone;
        set
        {
            // An equal value ends here, so neither the reward nor the event can be repeated by
            // setting true twice.
            if (value == _tutorialDone)
                return;
            // Stored before the reward is applied, so code that runs during ApplyChanges already
            // reads TutorialDone as true.
            Change(ref _tutorialDone, value);
            // Setting true, false, then true again grants the reward the first time only, but
            // raises the event all three times. After TutorialFinished = true, no reward is
            // granted here at all.
            if (value && !_tutorialFinished)
            {
                this.ApplyChanges(Data.TutorialRewards);
                _tutorialFinished = true;
            }
            // Raised after the reward, so that subscribers see the profile with its gains. A
            // change back to false raises it too.
            TutorialDoneChanged?.Invoke();
        }
    }

    /// <summary>True when the reward for the first battles has been given.</summary>
    public bool TutorialFinished
    {
        get => _tutorialFinished;
        set
        {
            Change(ref _tutorialFinished, value);
            // Both flags take the value. With true, a later TutorialDone = true is equal and does
            // nothing; with false, it counts as a first completion and grants the reward.
            Change(ref _tutorialDone, value);
        }
    }

    public bool CustomsTutorialDone
    {
        get => _customsTutorialDone;
        // Set gets the event's current delegate, which is null without subscribers, and calls it
        // after the field is written, so handlers read the new value.
        set => Set(ref _customsTutorialDone, value, CustomsTutorialDoneChanged);
    }

    /// <summary>
    /// Write-only, since the value is read through CustomsTutorialDone. Once this has stored true,
    /// setting the "Done" property to true raises nothing.
    /// </summary>
    public bool CustomsTutorialFinished
    {
        set => Change(ref _customsTutorialDone, value);
    }

    public bool DurozTutorialDone
    {
        get => _durozTutorialDone;
        set => Set(ref _durozTutorialDone, value, DurozTutorialDoneChanged);
    }

    public bool DurozTutorialFinished
    {
        set => Change(ref _durozTutorialDone, value);
    }

    public bool BattleTutorialDone
    {
        get => _battleTutorialDone;
        set => Set(ref _battleTutorialDone, value, BattleTutorialDoneChanged);
    }

    public bool BattleTutorialFinished
    {
        set => Change(ref _battleTutorialDone, value);
    }

    public bool LegionTutorialDone
    {
        get => _legionTutorialDone;
        set => Set(ref _legionTutorialDone, value, LegionTutorialDoneChanged);
    }

    public bool LegionTutorialFinished
    {
        set => Change(ref _legionTutorialDone, value);
    }

    public bool LeagueTutorialDone
    {
        get => _leagueTutorialDone;
        set => Set(ref _leagueTutorialDone, value, LeagueTutorialDoneChanged);
    }

    public bool LeagueTutorialFinished
    {
        set => Change(ref _leagueTutorialDone, value);
    }

    public bool TechTreeTutorialDone
    {
        get => _techTreeTutorialDone;
        set => Set(ref _techTreeTutorialDone, value, TechTreeTutorialDoneChanged);
    }

    public bool TechTreeTutorialFinished
    {
        set => Change(ref _techTreeTutorialDone, value);
    }

    public bool ChestsTutorialDone
    {
        get => _chestsTutorialDone;
        set => Set(ref _chestsTutorialDone, value, ChestsTutorialDoneChanged);
    }

    public bool ChestsTutorialFinished
    {
        set => Change(ref _chestsTutorialDone, value);
    }

    public bool PowerUpsTutorialDone
    {
        get => _powerUpsTutorialDone;
        set => Set(ref _powerUpsTutorialDone, value, PowerUpsTutorialDoneChanged);
    }

    public bool PowerUpsTutorialFinished
    {
        set => Change(ref _powerUpsTutorialDone, value);
    }

    public bool InventoryTutorialDone
    {
        get => _inventoryTutorialDone;
        set => Set(ref _inventoryTutorialDone, value, InventoryTutorialDoneChanged);
    }

    public bool InventoryTutorialFinished
    {
        set => Change(ref _inventoryTutorialDone, value);
    }

    public bool ConsumeTutorialDone
    {
        get => _consumeTutorialDone;
        set => Set(ref _consumeTutorialDone, value, ConsumeTutorialDoneChanged);
    }

    public bool ConsumeTutorialFinished
    {
        set => Change(ref _consumeTutorialDone, value);
    }

    public bool EditUserTutorialDone
    {
        get => _editUserTutorialDone;
        set => Set(ref _editUserTutorialDone, value, EditUserTutorialDoneChanged);
    }

    public bool EditUserTutorialFinished
    {
        set => Change(ref _editUserTutorialDone, value);
    }

    public bool AmmoTutorialDone
    {
        get => _ammoTutorialDone;
        set => Set(ref _ammoTutorialDone, value, AmmoTutorialDoneChanged);
    }

    public bool AmmoTutorialFinished
    {
        set => Change(ref _ammoTutorialDone, value);
    }

    public bool BattlePackTutorialDone
    {
        get => _battlePackTutorialDone;
        set => Set(ref _battlePackTutorialDone, value, BattlePackTutorialDoneChanged);
    }

    public bool BattlePackTutorialFinished
    {
        set => Change(ref _battlePackTutorialDone, value);
    }

    /// <summary>Clan rank up to which the player has seen the clan tutorial.</summary>
    public int LastLevelClanTutorialDone
    {
        get => _lastLevelClanTutorialDone;
        // Any different level is stored, even a lower one: going from 2 to 3 raises the event, 3
        // to 3 doesn't, and 3 to 1 does. Callers must keep the level from falling.
        set => Set(ref _lastLevelClanTutorialDone, value, LastLevelClanTutorialDoneChanged);
    }

    public int LastLevelClanTutorialFinished
    {
        set => Change(ref _lastLevelClanTutorialDone, value);
    }

    /// <summary>True when the player has seen the reward for his first purchase.</summary>
    public bool ViewPurchaseRewardDone
    {
        get => _viewPurchaseRewardDone;
        set => Set(ref _viewPurchaseRewardDone, value, ViewPurchaseRewardChanged);
    }

    /// <summary>
    /// Marks the reward as seen without raising ViewPurchaseRewardChanged.
    /// </summary>
    public bool ViewPurchaseRewardFinished
    {
        set => Change(ref _viewPurchaseRewardDone, value);
    }

    /// <summary>
    /// Starts as true, so this tutorial counts as seen until something sets false. The initializer
    /// writes the backing field directly and doesn't run the setter.
    /// </summary>
    public bool MultiPacksTutorialDone { get; set => Change(ref field, value); } = true;

    public bool MultiPacksTutorialBegin { get; set => Change(ref field, value); }

    /// <summary>
    /// Nothing is raised when this changes, so code that depends on it has to read it again.
    /// </summary>
    public bool HasSeenUpgradeTutorialPart1 { get; set => Change(ref field, value); }

    public bool HasSeenCustomsTutorialPart1 { get; set => Change(ref field, value); }

    [Unused]
    public bool HasSeenCustomsTutorialPart2 { get; set => Change(ref field, value); }

    public bool HasSeenTechTutorialPart1 { get; set => Change(ref field, value); }
}
