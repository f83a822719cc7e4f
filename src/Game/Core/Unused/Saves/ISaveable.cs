namespace Duskroll.Core.Unused.Saves;

/// <summary>Saves its state to a document and loads it from there.</summary>
public interface ISaveable
{
    SaveValue Save(SaveDocument document);

    void Load(SaveValue saveValue, SaveDocument document);
}
