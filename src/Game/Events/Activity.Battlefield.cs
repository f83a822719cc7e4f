using Duskroll.Players.Records;

namespace Duskroll.Events;

// Festive effects on the tanks of a battle.
public sealed partial class Activity
{

    public bool IsBattlefieldVfxActivity => IsOn(battlefieldVfxActivity);
}
