using Duskroll.Data;

namespace Duskroll.Tests.Data;

public class ContentTests
{
    [Fact]
    public void Loads()
    {
        using var host = new Host();
        host.Enter();
        var data = host.Get<GameData>();
        Assert.Equal(30, data.Tanks.Count);
    }
}
