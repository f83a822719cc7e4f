using Duskroll.Players.Records;

namespace Duskroll.Events;

// Seasonal effects on the tanks in battles.
public sealed partial class Activity
{
    public bool IsBattlefieldVfxActivity => IsOn(battlefieldVfxActivity);
}
