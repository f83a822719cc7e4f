namespace Duskroll.Core.Tasks;

/// <summary>A task that polls its operation each frame.</summary>
public interface IUpdatableTask
{
    bool IsDisposed { get; }

    void Update();
}
