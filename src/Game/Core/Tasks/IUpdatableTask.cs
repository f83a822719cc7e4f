namespace Duskroll.Core.Tasks;

/// <summary>A task that has to look each frame whether what it stands for is done.</summary>
public interface IUpdatableTask
{
    bool IsDisposed { get; }

    void Update();
}
