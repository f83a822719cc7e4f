/*
 * Checks WebRequest against a local server that answers from a script, and Browser with a subclass
 * that only records addresses. Send returns at once, and the result arrives while the host runs
 * frames, so the tests call FramesUntil before reading it. Failures are told apart by whether an
 * HTTP status came back or the exchange itself broke down.
 */
using System.Text;
using Duskroll.Engine.Web;

namespace Duskroll.Engine.Tests.Web;

public sealed class WebRequestTests : HostTest
{
    [Fact]
    public void AnAnswerArrivesOnTheHostsThread()
    {
        using var server = new ScriptedServer("HTTP/1.1 200 OK\r\nContent-Length: 5\r\nX-Tank: Gnat\r\n\r\nhallo");
        using var request = new WebRequest(server.Address + "hangar?x=1", null)
        {
            Method = "POST",
            Headers = { ["Content-Type"] = "application/json", ["X-Crew"] = "4" },
            Body = Encoding.UTF8.GetBytes("{}"),
        };
        // The handler overwrites this with the id of its thread; if Completed were never raised,
        // the 0 would fail the comparison below.
        var thread = 0;
        request.Completed += () => thread = Environment.CurrentManagedThreadId;
        request.Send();
        // Completion is delivered by the host's frames, and none has run yet, however fast the
        // server is.
        Assert.False(request.IsDone);
        FramesUntil(() => request.IsDone);
        Assert.Equal(
            (true, 200, "hallo", 5, "Gnat"),
            (request.IsSuccess, request.StatusCode, request.Text, request.DownloadedBytes, request.ResponseHeaders["x-tank"]));
        Assert.Equal(Environment.CurrentManagedThreadId, thread);
        // The server records a request before it answers, so the entry is there once the request
        // is done.
        var sent = Assert.Single(server.Requests);
        Assert.StartsWith("POST /hangar?x=1 HTTP/1.1\r\n", sent);
        Assert.Contains("Content-Type: application/json\r\n", sent);
        Assert.Contains("X-Crew: 4\r\n", sent);
    }

    [Fact]
    public void HttpAndNetworkErrorsAreToldApart()
    {
        // The first answer is complete, with an error status. The second promises 100 bytes but
        // ends after 9, as the server then closes the connection.
        using var server = new ScriptedServer(
            "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone",
            "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this");
        var refused = new WebRequest(server.Address).Send();
        FramesUntil(() => refused.IsDone);
        Assert.Equal(
            (true, false, 404, "gone", ""), (refused.IsHttpError, refused.IsNetworkError, refused.StatusCode, refused.Text, refused.Error));
        var cutOff = new WebRequest(server.Address).Send();
        FramesUntil(() => cutOff.IsDone);
        // A body that was cut off isn't handed out in part: Data is empty.
        Assert.Equal((false, true, 0), (cutOff.IsHttpError, cutOff.IsNetworkError, cutOff.Data.Length));
        // The server's script is used up by now; this address must be refused before any
        // connection is made.
        var file = new WebRequest("file:///etc/passwd").Send();
        FramesUntil(() => file.IsDone);
        Assert.Equal("'file:///etc/passwd' is no web address", file.Error);
    }

    [Fact]
    public void ThisMachineIsReachedWithoutTheProxy()
    {
        using var server = new ScriptedServer("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhallo");
        // The test runs no proxy at this address, so "hallo" can only arrive if the request goes
        // directly to the server.
        Host.Get<WebAccess>().Proxy = new Uri("http://127.0.0.1:9");
        var request = new WebRequest(server.Address).Send();
        FramesUntil(() => request.IsDone);
        Assert.Equal(("", "hallo"), (request.Error, request.Text));
    }

    /// <summary>An expected error, which needn't be logged as a fault.</summary>
    [Fact]
    public void ARequestThatTheEndOfTheRunOvertakesIsANetworkError()
    {
        var errors = new List<string>();
        Log.Written += Hear;
        // Disposing the web access before sending stands for the end of the run. The request must
        // still become done, or the wait below would not be fulfilled.
        Host.Get<WebAccess>().Dispose();
        var request = new WebRequest("http://127.0.0.1/overtaken").Send();
        FramesUntil(() => request.IsDone);
        Log.Written -= Hear;
        Assert.True(request.IsNetworkError);
        Assert.Empty(errors);

        void Hear(Log.Level level, string text)
        {
            // The log is shared by the whole process, so only errors that mention this request's
            // address are collected.
            if (level == Log.Level.Error && text.Contains("/overtaken"))
                errors.Add(text);
        }
    }

    [Fact]
    public void AnAbortedRequestIsDoneAtOnce()
    {
        // An answer ending in "…wait" makes the server hold the connection open, so the remaining
        // bytes never come and the request can't finish by itself.
        using var server = new ScriptedServer("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf …wait");
        var request = new WebRequest(server.Address).Send();
        request.Abort();
        // No frame runs after Abort, so it must set the final state itself.
        Assert.Equal((true, true, "Request aborted"), (request.IsDone, request.IsNetworkError, request.Error));
    }

    /// <summary>
    /// Characters not allowed in an address are escaped before it is opened. A null means that Open
    /// returns false and Launch is never called, so Opened stays null.
    /// </summary>
    [Theory]
    [InlineData("https://duskroll.example/a b?x=\"1\"", "https://duskroll.example/a%20b?x=%221%22")]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/bin/sh", null)]
    [InlineData("--help", null)]
    public void OnlyWebAddressesAreOpened(string address, string? opened)
    {
        var browser = new RecordingBrowser();
        Assert.Equal(opened != null, browser.Open(address));
        Assert.Equal(opened, browser.Opened);
    }
}
