/*
 * Plays twelve rounds against one server folder. In each, an Ordeal opens the files, Check
 * compares them with the shared Memory, and the players make changes. The round then ends the
 * server or copies its files while it is still open, may damage what is left, and moves the date.
 * The story of earlier rounds precedes the faults in a failed assertion.
 */
using Duskroll.LocalServer.Content;

namespace Duskroll.Tests.Accounts;

/// <summary>Kills, damages and fills a server and changes its date at random. The benchmark's ordeal runs for longer, and also kills the
/// server while it works.</summary>
public sealed class OrdealTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("duskroll").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData(17)]
    [InlineData(36)]
    [InlineData(43)]
    public async System.Threading.Tasks.Task EverybodyHasHisThingsWhateverHappenedToTheServer(int seed)
    {
        var (random, time, data) = (new Random(seed), new ManualTime(), GameContent.Read());
        var (memory, story) = (new Memory(), new List<string>());
        var served = Directory.CreateDirectory(Path.Combine(_folder, "0")).FullName;
        for (var round = 1; round <= 12; round++)
        {
            using var ordeal = new Ordeal(data, time, served, memory);
            var faults = ordeal.Check();
            Assert.True(faults.Count == 0, string.Join('\n', [.. story, .. faults]));
            await ordeal.Play(random.Next(), 8);
            if (random.Next(2) == 0)
                time.Advance(TimeSpan.FromMinutes(6));
            await ordeal.Play(random.Next(), 4);
            if (random.Next(2) == 0)
            {
                // End disposes the server and the using does so again after the round, so the
                // server's Dispose must bear a second call.
                ordeal.End();
                story.Add("It ended");
            }
            else
            {
                // Copies the files as a killed server would leave them.
                var left = Directory.CreateDirectory(Path.Combine(_folder, $"{round}")).FullName;
                foreach (var file in Directory.GetFiles(served))
                    File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
                // The next round serves the copy, so whatever the old server still writes when it
                // is disposed goes to a folder that isn't opened again.
                served = left;
                story.Add("It was killed");
            }
            if (random.Next(3) > 0)
                story.Add(Damage.Do(served, random, memory));
            // The upper bound is exclusive, so the date moves by -60 to 60 days and may also go
            // back.
            var days = random.Next(-60, 61);
            time.Offset += TimeSpan.FromDays(days);
            story.Add($"{days} days later");
        }
    }
}
