namespace Duskroll.Battle.View.Unused;

/// <summary>For things that are to set off the drone's sound and know nothing else of the overlay.</summary>
public sealed class UavAudio(BattleAudio battleAudio) : Component
{
    public void PlayUavSound() => battleAudio.PlayUavSound();
}
