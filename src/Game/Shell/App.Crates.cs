using Duskroll.Crates;

namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly PowerupShopManager _powerupShopManager = new();

    public static PowerupShopManager PowerupShopManager => Instance._powerupShopManager;
}
