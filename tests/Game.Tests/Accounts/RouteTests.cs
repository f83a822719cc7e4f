/*
 * Compares the string constants of the types in UserHandler's namespace with RouteTable's names,
 * both sorted, so a missing, extra or duplicated route fails.
 */
using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Routes;

namespace Duskroll.Tests.Accounts;

public sealed class RouteTests
{
    [Fact]
    public void EveryRouteThatTheGameAsksIsServed()
    {
        var asked = typeof(UserHandler).Assembly.GetTypes().Where(type => type.Namespace == typeof(UserHandler).Namespace)
            .SelectMany(type => type.GetFields()).Select(field => (string)field.GetRawConstantValue()!);
        Assert.Equal(asked.Order(), RouteTable.Names.Order());
    }
}
