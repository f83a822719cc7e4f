using Tasks = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Accounts;

public sealed class CutLineTests : AccountServerTest
{
    /// <summary>Whoever loses his line in the middle of purchases has got exactly what he has paid for.</summary>
    [Fact]
    public void NobodyPaysForNothingWhenHisLineIsCut()
    {
        var counts = Tasks.WhenAll(
            Enumerable.Range(0, 60).Select(i => Tasks.Run(async () => await CutLines.BuyUntilCut(Server, new Random(i)))))
            .GetAwaiter().GetResult();
        Assert.All(counts, count => Assert.Equal(count.Paid, count.Got));
        Assert.Contains(counts, count => count.Paid > 0);
    }
}
