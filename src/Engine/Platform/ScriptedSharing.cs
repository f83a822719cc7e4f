namespace Duskroll.Engine.Platform;

/// <summary>Keeps what was shared, and answers as told.</summary>
public sealed class ScriptedSharing : ISharing
{
    public SharingResult Result { get; set; } = SharingResult.Shared;

    public List<(string Title, string Text)> Shared { get; } = [];

    public void Share(string title, string text, Action<SharingResult> ended)
    {
        Shared.Add((title, text));
        ended(Result);
    }
}
