using Duskroll.Shop;

namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly Store _store = new();

    public static Store Store => Instance._store;
}
