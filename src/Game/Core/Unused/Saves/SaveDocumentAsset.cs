namespace Duskroll.Core.Unused.Saves;

/// <summary>A document among the game's built-in data.</summary>
public sealed class SaveDocumentAsset
{
    private byte[] _data = [];

    /// <summary>A new one each time it is read.</summary>
    public SaveDocument Document
    {
        get => SaveDocument.FromRawBytes(_data);
        set => _data = value.ToRawBytes();
    }
}
