namespace Duskroll.Core.Saves;

/// A document among the game's built-in data.
public sealed class SaveDocumentAsset
{
    private byte[] _data = [];

    /// A new one each time it is read.
    public SaveDocument Document
    {
        get => SaveDocument.FromRawBytes(_data);
        set => _data = value.ToRawBytes();
    }
}
