namespace Duskroll.Core.Unused.Saves;

/// <summary>A save document that is stored as an asset.</summary>
public sealed class SaveDocumentAsset
{
    private byte[] _data = [];

    /// <summary>The getter returns a new copy each time.</summary>
    public SaveDocument Document
    {
        get => SaveDocument.FromRawBytes(_data);
        set => _data = value.ToRawBytes();
    }
}
