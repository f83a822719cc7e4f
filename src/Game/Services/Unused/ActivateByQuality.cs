/*
 * Shows its object while the current level number is in the given list, checking at the start and
 * on each LevelChanged until it is destroyed.
 */
namespace Duskroll.Services.Unused;

/// <summary>Activates its object only at certain quality levels.</summary>
public sealed class ActivateByQuality(params int[] levels) : Component
{
    private Quality? _quality;

    protected override void OnStart()
    {
        _quality = App.Quality;
        _quality.LevelChanged += Choose;
        Choose();
    }

    protected override void OnDestroyed() => _quality?.LevelChanged -= Choose;

    private void Choose() => Object.Active = levels.Contains(App.Quality.CurrentLevelNumber);
}
