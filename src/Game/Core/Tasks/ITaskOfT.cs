/*
 * Adds a typed result to a task, covariant, so a task of strings serves as a task of objects.
 */
namespace Duskroll.Core.Tasks;

public interface ITask<out T> : ITask
{
    T Result { get; }

    bool Valid { get; }
}
