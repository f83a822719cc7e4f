namespace Duskroll.Engine.Platform;

/// Keeps the player's answer for the run.
public sealed class KeptConsent(bool mustAsk = false) : IConsent
{
    public event Action? Changed;

    public bool MustAsk => mustAsk && !IsGranted;

    public bool IsGranted { get; private set; }

    public void Grant()
    {
        if (IsGranted)
            return;
        IsGranted = true;
        Changed?.Invoke();
    }
}
