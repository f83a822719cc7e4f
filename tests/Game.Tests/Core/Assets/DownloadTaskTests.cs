using Duskroll.Core.Assets;
using Duskroll.LocalServer.Http;
using Microsoft.AspNetCore.Http;

namespace Duskroll.Tests.Core.Assets;

public sealed class DownloadTaskTests : IDisposable
{
    private readonly ManualTime _time = new(DateTimeOffset.FromUnixTimeSeconds(1_800_000_000));
    private readonly Host _host;
    private readonly HttpHost _server;

    public DownloadTaskTests()
    {
        _host = new Host(_time);
        _server = new HttpHost(_time);
        _server.Map("stall", async (context, _) =>
        {
            context.Response.ContentLength = 100;
            await context.Response.Body.WriteAsync(new byte[40]);
            await context.Response.Body.FlushAsync();
            await System.Threading.Tasks.Task.Delay(-1, context.RequestAborted);
        });
    }

    public void Dispose()
    {
        _host.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void AnAnswerEndsTheTaskAndAnErrorFaultsIt()
    {
        var progress = 0;
        using var clock = WebRequestTask.Get(_server.Address).OnProgress(_ => progress++);
        clock.Send();
        Until(() => clock.IsFinished);
        Assert.Equal((false, 200, 1f, true), (clock.IsFaulted, clock.StatusCode, clock.Progress, progress > 0));
        using var text = new WWWTask(_server.Address);
        Until(() => text.IsFinished);
        Assert.Equal(("1800000000", 200), (text.Text, text.StatusCode));

        var missing = WebRequestTask.Get(_server.Address + "moon");
        missing.Send();
        Until(() => missing.IsFinished);
        Assert.Equal((404, "NotFound"), (Assert.IsType<WebRequestException>(missing.Exception).StatusCode, missing.Exception!.Message));
        var older = new WWWTask(_server.Address + "moon");
        Until(() => older.IsFinished);
        Assert.Equal((404L, "404 NotFound"), (older.StatusCode, older.Exception!.Message));
    }

    [Fact]
    public void ADownloadFailsWhenItStandsStillForTooLong()
    {
        using var task = WebRequestTask.Get(_server.Address + "stall");
        Assert.Equal(61, task.Timeout);
        task.Timeout = 0.5f;
        Assert.Equal(1, task.Timeout);
        task.Timeout = 1000;
        Assert.Equal(300, task.Timeout);
        task.Timeout = 61;
        task.Send();
        Until(() => task.Progress == 0.4f);
        _time.Advance(60);
        _host.Step();
        Assert.False(task.IsFinished);
        _time.Advance(2);
        _host.Step();
        Assert.Equal((408, "Timeout 408"), (Assert.IsType<WebRequestException>(task.Exception).StatusCode, task.Exception!.Message));
        Assert.Equal(408, task.StatusCode);
    }

    [Fact]
    public void DisposingADownloadCancelsIt()
    {
        var task = WebRequestTask.Get(_server.Address + "stall");
        var sending = task.Send();
        Until(() => task.DownloadedBytes > 0);
        task.Dispose();
        Assert.True(task.IsCancelled);
        Until(() => sending.IsFinished);
    }

    private void Until(Func<bool> condition)
    {
        for (var left = 2000; !condition(); left--)
        {
            Assert.True(left > 0, "What was waited for did not come");
            _host.WaitForWork(TimeSpan.FromMilliseconds(5));
            _time.Advance(0.01);
            _host.Step();
        }
    }
}
