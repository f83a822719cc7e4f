namespace Duskroll.Core.Tasks;

/// A task that has to look each frame whether what it stands for is done.
public interface IUpdatableTask
{
    bool IsDisposed { get; }

    void Update();
}
