namespace Duskroll.Battle.View.Unused;

/// <summary>Plays the scout drone's sound, for objects that don't know the rest of the interface.</summary>
public sealed class UavAudio(BattleAudio battleAudio) : Component
{
    public void PlayUavSound() => battleAudio.PlayUavSound();
}
