using System.Collections;

namespace Duskroll.Server;

/// <summary>Retries an operation until it succeeds or <paramref name="maxTries"/> is reached, with random pauses of one to two seconds. Run
/// it as a routine.</summary>
public abstract class RetriableTask<T>(int maxTries) : IEnumerable
{
    private readonly int _maxTries = maxTries;

    public event Action? OnStart;

    /// <summary>Raised after every failed attempt, also the last.</summary>
    public event Action? OnRetry;

    public event Action? OnFailure;

    public event Action<T>? OnSuccess;

    public IEnumerator GetEnumerator()
    {
        OnStart?.Invoke();
        var failed = false;
        for (var tries = 0; tries < _maxTries; tries++)
        {
            failed = true;
            if (Attempt() is not { } attempt)
                break;
            yield return attempt;
            if (!attempt.IsFaulted && IsValid(attempt.Result))
            {
                OnSuccess?.Invoke(attempt.Result);
                yield break;
            }
            if (HandleError(attempt))
                yield break;
            OnRetry?.Invoke();
            yield return Wait.Seconds(1 + Host.Current.Random.Range(0f, 1f));
        }
        if (failed)
            OnFailure?.Invoke();
    }

    /// <summary>Starts an attempt; null gives up.</summary>
    protected abstract Task<T>? Attempt();

    protected abstract bool IsValid(T result);

    /// <summary>Returns true when the failure has been handled: there is no retry then.</summary>
    protected virtual bool HandleError(Task<T> task) => false;
}
