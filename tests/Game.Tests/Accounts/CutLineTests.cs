using Tasks = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Accounts;

public sealed class CutLineTests : AccountServerTest
{
    /// <summary>Players whose connection breaks during purchases have received exactly what they paid for.</summary>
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
