using System.Threading;
using System.Threading.Tasks;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

internal static class CutLines
{
    /// <summary>A player can hold three packs of these shells.</summary>
    public const int Purchases = 3;

    /// <summary>Buys a random number of packs and disconnects during the last purchase.</summary>
    public static async ValueTask<(int Paid, int Got)> BuyUntilCut(AccountServer server, Random random)
    {
        var shopper = await Shopper.Enter(server);
        for (var left = random.Next(Purchases); left > 0; left--)
            await shopper.BuyShells();
        var last = shopper.BuyShells();
        if (random.Next(2) == 0)
            Thread.SpinWait(random.Next(100_000));
        shopper.HangUp();
        await last;
        return await shopper.Count();
    }
}
