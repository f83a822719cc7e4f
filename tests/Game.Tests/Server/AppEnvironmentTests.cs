/*
 * Checks that a player's id belongs to one environment and shows up only in its short form. Two
 * environments are put to use in turn, and the id written through App.Env must reach the later one
 * alone.
 */
using Duskroll.Engine.Storage;
using Duskroll.Server;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Server;

public sealed class AppEnvironmentTests : RunTest
{
    [Fact]
    public void WhoeverThePlayerIsIsKeptWhereNobodyElseReadsIt()
    {
        const string Id = "01020304-0506-0708-090a-0b0c0d0e0f10";
        var production = new AppEnvironment { _url = "host", _port = 3010 };
        var staging = new AppEnvironment { _type = AppEnvironment.EnvironmentType.Custom, _customName = "qa" };
        App.UseEnvironment(staging);
        App.UseEnvironment(production);
        Assert.Equal("", App.Env.GUID);
        App.Env.GUID = Id;
        // PublicGUID is the part before the first hyphen, here 01020304, so finding 0506 in the
        // text below would mean that more had leaked.
        Assert.Equal((Id, "01020304", ""), (production.GUID, production.PublicGUID, staging.GUID));
        Assert.DoesNotContain("0506", production.ToString());
        Assert.False(Host.Get<Preferences>().Has("env.keychain.Production"));

        AppEnvironment.SwitchEnvironment("qa");
        // Switching by name doesn't replace App.Env at once, so the reset below still empties the
        // id of production.
        Assert.Same(production, App.Env);
        Assert.Equal(("qa", "Custom (qa)", "Production"), (staging.Name, staging.Title, production.Title));
        AppEnvironment.ResetEnvironment();
        Assert.Equal("", production.PublicGUID);
    }
}
