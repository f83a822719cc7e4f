namespace Duskroll.Services.Modules.AdsModule;

/// <summary>An ad provider, identified by its id in the configuration.</summary>
public interface IProvider
{
    string Id { get; }

    void Initialize();
}
