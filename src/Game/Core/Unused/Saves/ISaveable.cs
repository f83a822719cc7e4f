namespace Duskroll.Core.Unused.Saves;

/// <summary>What stores itself in a save document.</summary>
public interface ISaveable
{
    SaveValue Save(SaveDocument document);

    void Load(SaveValue saveValue, SaveDocument document);
}
