namespace Duskroll.Services.Modules.AdsModule;

/// Somebody who brings advertisements. Its id is what the settings call it.
public interface IProvider
{
    string Id { get; }

    void Initialize();
}
