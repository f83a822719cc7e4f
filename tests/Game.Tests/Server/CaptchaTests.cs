/*
 * Plays the captcha window from the first picture to the server's verdict. The constructor serves
 * pictures from a local HTTP host and names that host in the greeting, so this has to happen
 * before SignIn. VerifyPlayer then opens the window, and its two callbacks leave notes that the
 * tests compare.
 */
using Duskroll.Engine.Interface;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Http;
using Duskroll.Players.Windows;
using Duskroll.Server.Routes;
using Duskroll.Ui;
using PlayerTexts = Duskroll.Players.Texts;

namespace Duskroll.Tests.Server;

/// <summary>The captcha for players whom the server takes for bots.</summary>
public sealed class CaptchaTests : ServerTest
{
    private readonly HttpHost _http = new(TimeProvider.System);
    private readonly ScreenManager _manager;

    public CaptchaTests()
    {
        var address = new Uri(_http.Address);
        (Greeting["httpHost"], Greeting["httpPort"]) = (address.Host, address.Port);
        // The first request finds the server busy.
        var fetches = 0;
        // The counter is raised after it is compared, so request one gets 503 and later ones 200.
        // The picture is sent both times; the status alone tells the window to ask again.
        _http.Map("captcha", async (context, _) =>
        {
            context.Response.StatusCode = fetches++ == 0 ? 503 : 200;
            await context.Response.Body.WriteAsync(new CaptchaPicture(new(5)).Png);
        });
        _manager = new ScreenManager { BootScreen = Host.Scenes.Current.Add(new SceneObject("Home").Add(new UIScreen())) };
        Host.Scenes.Current.Add(new Canvas { Children = [_manager] });
        Frame();
    }

    /// <summary>
    /// Looked up anew at each use, so that it follows the window as it opens and closes.
    /// </summary>
    private CaptchaWindow? Window => Host.Scenes.Find<CaptchaWindow>();

    private Button Ok => Window!.Object.GetAllBelow<Button>().Single(button => button.Name == "Ok");

    public override void Dispose()
    {
        _http.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("""{"valid":true,"banned":true}""", "passed")]
    [InlineData("""{"banned":true}""", "gave up,resync")]
    public void AnAnswerIsTriedUntilTheServerDecides(string answer, string outcome)
    {
        SignIn();
        BotDetectorController.Instance!.VerifyPlayer(() => Note("passed"), () => Note("gave up"));
        // Code 500 stands for a wrong answer here: the window stays open, shows the error and
        // takes another try.
        Answer(MetagameHandler.ClearBotFlag, """{"code":500}""");
        Try("WRONG");
        Assert.True(Window!.Object.GetAllBelow<Label>().Exists(label => label.Text == PlayerTexts.CaptchaWrong));
        Answer(MetagameHandler.ClearBotFlag, answer);
        Try("AHKLM");
        FramesUntil(() => !Window.Exists());
        // Sorted, because the order of the callback and the resync isn't part of the test. In the
        // first row valid outweighs banned.
        Assert.Equal(outcome, string.Join(',', Taken().Order()));
        Assert.Equal(
            ["clearBotFlag WRONG", "clearBotFlag AHKLM"], Handler.Requests.Select(r => $"{r.Route.Split('.')[2]} {r.Body["answer"]}"));
    }

    [Fact]
    public void WhoClosesTheWindowGivesUp()
    {
        SignIn();
        BotDetectorController.Instance!.VerifyPlayer(() => Note("passed"), () => Note("gave up"));
        FramesUntil(() => Ok.Interactable);
        // The field is still empty, so this click must not send a request.
        Ok.Click();
        _manager.Escape();
        FramesUntil(() => !Window.Exists());
        Assert.Equal(["gave up"], Taken());
        Assert.Empty(Handler.Requests);
    }

    private void Try(string answer)
    {
        FramesUntil(() => Ok.Interactable);
        Window!.Object.GetBelow<InputField>()!.Text = answer;
        Ok.Click();
        // The field was filled before the click, so finding it empty means the window has dealt
        // with a refused answer. A decided one closes the window instead.
        FramesUntil(() => !Window.Exists() || Window!.Object.GetBelow<InputField>()!.Text == "");
    }
}
