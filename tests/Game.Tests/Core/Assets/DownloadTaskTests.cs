/*
 * Runs WebRequestTask and WWWTask against a local HttpHost and checks their results, timeouts and
 * cancelling. The server shares the test's Time, so long waits are made by advancing the clock.
 * The "stall" handler gives the tests a download that begins but does not end.
 */
using Duskroll.Core.Assets;
using Duskroll.Core.Assets.Unused;
using Duskroll.LocalServer.Http;

namespace Duskroll.Tests.Core.Assets;

public sealed class DownloadTaskTests : RunTest
{
    private readonly HttpHost _server;

    public DownloadTaskTests()
    {
        _server = new HttpHost(Time);
        _server.Map("stall", async (context, _) =>
        {
            // Promises 100 bytes, sends 40 and then waits until the client lets go, so progress
            // stands still at 0.4.
            context.Response.ContentLength = 100;
            await context.Response.Body.WriteAsync(new byte[40]);
            await context.Response.Body.FlushAsync();
            await System.Threading.Tasks.Task.Delay(-1, context.RequestAborted);
        });
    }

    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void AnAnswerEndsTheTaskAndAnErrorFaultsIt()
    {
        var progress = 0;
        using var clock = WebRequestTask.Get(_server.Address).OnProgress(_ => progress++);
        clock.Send();
        FramesUntil(() => clock.IsFinished);
        Assert.Equal((false, 200, 1f, true), (clock.IsFaulted, clock.StatusCode, clock.Progress, progress > 0));
        var before = Time.GetUtcNow().ToUnixTimeSeconds();
        // There is no Send here: a WWWTask starts when it is made, while a WebRequestTask has to
        // be sent.
        using var text = new WWWTask(_server.Address);
        FramesUntil(() => text.IsFinished);
        Assert.Equal(200, text.StatusCode);
        // The text is the server's time in Unix seconds. Both sides read the same Time, so it must
        // lie between the two readings.
        Assert.InRange(long.Parse(text.Text), before, Time.GetUtcNow().ToUnixTimeSeconds());

        var missing = WebRequestTask.Get(_server.Address + "moon");
        missing.Send();
        FramesUntil(() => missing.IsFinished);
        Assert.Equal((404, "NotFound"), (Assert.IsType<WebRequestException>(missing.Exception).StatusCode, missing.Exception!.Message));
        var older = new WWWTask(_server.Address + "moon");
        FramesUntil(() => older.IsFinished);
        Assert.Equal((404L, "404 NotFound"), (older.StatusCode, older.Exception!.Message));
    }

    [Fact]
    public void ADownloadFailsWhenItStandsStillForTooLong()
    {
        using var task = WebRequestTask.Get(_server.Address + "stall");
        Assert.Equal(61, task.Timeout);
        task.Timeout = 0.5f;
        // The timeout is kept between 1 and 300: 0.5 becomes 1, and 1000 becomes 300.
        Assert.Equal(1, task.Timeout);
        task.Timeout = 1000;
        Assert.Equal(300, task.Timeout);
        task.Timeout = 61;
        task.Send();
        FramesUntil(() => task.Progress == 0.4f);
        // Sixty seconds without a new byte are still within the timeout of 61. Two more make 62,
        // and the task ends with a 408 that it sets itself, as the server had already begun its
        // answer.
        Time.Advance(60);
        Host.Step();
        Assert.False(task.IsFinished);
        Time.Advance(2);
        Host.Step();
        Assert.Equal((408, "Timeout 408"), (Assert.IsType<WebRequestException>(task.Exception).StatusCode, task.Exception!.Message));
        Assert.Equal(408, task.StatusCode);
    }

    [Fact]
    public void DisposingADownloadCancelsIt()
    {
        var task = WebRequestTask.Get(_server.Address + "stall");
        var sending = task.Send();
        FramesUntil(() => task.DownloadedBytes > 0);
        task.Dispose();
        Assert.True(task.IsCancelled);
        // The task returned by Send must end as well, or whatever waits for it would hang.
        FramesUntil(() => sending.IsFinished);
    }
}
