/*
 * Listens to the menus by reading the mixed output into a buffer, without a real audio device. One
 * test checks that windows, controls and errors make themselves heard, and that a new tower floor
 * silences the sound that is playing. The other compares the output with a single clip, sample by
 * sample, when one screen replaces another. Reading moves the mixer forward, so the order and
 * number of reads matter as much as the frames between them.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Sound;
using Duskroll.Events.Tower.Windows;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class MenuSoundTests : IDisposable
{
    /// <summary>
    /// The gain that IsHeardAlone expects on a clip's samples.
    /// </summary>
    private const float Volume = 0.8f;

    private static readonly string[] _sounds = ["click", "open", "close", "coins", "reward", "refused", "tick"];

    private readonly Menus _menus = new();

    public MenuSoundTests() => InstalledContent.Open(_menus.Player.Host);

    public void Dispose() => _menus.Dispose();

    [Fact]
    public void WindowsAndControlsAreHeardByThemselves()
    {
        var host = _menus.Player.Host;
        // Keeps references, so that the sounds stay loaded.
        AudioClip[] clips = [.. _sounds.Select(name => host.Get<AssetStore>().Load<AudioClip>($"sounds/{name}"))];
        Assert.All(clips, clip => Assert.NotEmpty(clip.Samples));
        var output = host.Get<AudioOutput>();
        output.HasDevice = true;
        var window = _menus.Add(new Window { Name = "Mail" });
        var button = new Button("Read");
        var tile = new RewardTile { State = RewardTile.Stage.Ready };
        GameRun.SignIn();
        host.Get<Wallet>().GetMore = static (_, _) => { };
        var price = new PriceButton();
        // The highest possible price, with an empty GetMore above, so that a click on it leads to
        // nothing but its sound.
        price.ShowPrice(Store.Currency.Hard, int.MaxValue);
        // 40 rows of 80 make at least 3200 in a view 400 high, so the wheel has something to
        // scroll.
        var list = new RowList<Widget>(static () => new Widget { Height = 80 }) { Count = 40 };
        window.Children = [button, tile, price, new ScrollView { Size = new(600, 400), Position = new(0, -300), Content = list }];
        // Silence first, or the checks below could pass on a sound that was already playing.
        Assert.Equal(0, Loudness());
        // Show has to come first and Dismiss last, because the controls between them need the open
        // window.
        foreach (var act in (Action[])
            [window.Show, button.Click, tile.Click, price.Click, Scroll, () => App.ShowErrorMessage("No"), window.Dismiss])
        {
            act();
            _menus.Player.Step();
            Assert.True(Loudness() > 0.01f);
            _menus.Settle();
            // Waits until all sounds have faded.
            for (var i = 0; i < 60; i++)
                Loudness();
        }

        // A new floor of the tower stops the sound that is playing.
        App.GarageAudio!.PlayPiggyReward();
        // The sound must be heard here, otherwise the silence below would prove nothing.
        Assert.True(Loudness() > 0.01f);
        var cards = new CardWindow();
        window.Children = [cards];
        cards.SetUp(new());
        // The sound fades out, since a sudden stop would be audible.
        Loudness();
        Assert.Equal(0, Loudness());

        void Scroll()
        {
            _menus.Player.Devices.Post(InputEvent.MouseWheel(list.Placement.GetBounds().Centre with { Y = 200 }, new(0, -1)));
            _menus.Player.Step(6);
        }

        // Returns the peak of the next 4800 values and uses them up: a second call hears what
        // comes after them.
        float Loudness()
        {
            var buffer = new float[4800];
            output.Read(buffer);
            return buffer.Max(MathF.Abs);
        }
    }

    /// <summary>The old screen closes and the new one opens in the same frame.</summary>
    [Fact]
    public void AScreenThatReplacesAnotherHasOneSound()
    {
        var host = _menus.Player.Host;
        var (open, close) = (Load("open"), Load("close"));
        var output = host.Get<AudioOutput>();
        output.HasDevice = true;
        // Both ways back, the window's own and the manager's, must sound the same.
        foreach (var goBack in (Action[])[() => _menus.Manager.Top!.Windows[0].Back(), _menus.Manager.Escape])
        {
            _menus.Manager.ShowScreen(_menus.Screen("Shop", new Window()));
            Assert.True(IsHeardAlone(open));
            Settle();
            goBack();
            Assert.True(IsHeardAlone(close));
            Settle();
        }

        // The mixer goes on without a device that doesn't read for long.
        void Settle()
        {
            _menus.Settle();
            output.Read(new float[2]);
        }

        AudioClip Load(string name) => host.Get<AssetStore>().Load<AudioClip>($"sounds/{name}");

        // Passes if the output is this clip and nothing else. Every second value of the stereo
        // buffer is compared with the 16-bit sample scaled to the volume: 16384 becomes 16384 *
        // 0.8 / 32768 = 0.4. Another sound at the same time would shift the values. The clip has
        // to start with the buffer, so nothing may read the output between the action and this
        // call.
        bool IsHeardAlone(AudioClip clip)
        {
            var samples = clip.Samples;
            _menus.Player.Step(2);
            var buffer = new float[2 * clip.Frames];
            output.Read(buffer);
            return samples.Index().All(sample => MathF.Abs(buffer[2 * sample.Index] - (sample.Item * Volume / 32768)) < 0.001f);
        }
    }
}
