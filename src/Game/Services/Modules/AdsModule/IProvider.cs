namespace Duskroll.Services.Modules.AdsModule;

/// <summary>Somebody who brings advertisements. Its id is what the settings call it.</summary>
public interface IProvider
{
    string Id { get; }

    void Initialize();
}
