namespace Duskroll.Engine.Platform;

/// Whether the player agreed to the processing of their data, where the law asks for it.
public interface IConsent
{
    /// The player has to be asked before data may be processed.
    bool MustAsk { get; }

    bool IsGranted { get; }

    event Action? Changed;

    void Grant();
}
