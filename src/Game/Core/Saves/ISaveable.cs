namespace Duskroll.Core.Saves;

/// What stores itself in a save document.
public interface ISaveable
{
    SaveValue Save(SaveDocument document);

    void Load(SaveValue saveValue, SaveDocument document);
}
