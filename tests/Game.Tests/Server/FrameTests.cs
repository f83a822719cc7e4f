/*
 * Expects FrameStorm to count as many proper ends as it started connections, at the server and at
 * the client, and limits what a Transporter allocates for a package that announces far more than
 * arrives.
 */
using Duskroll.Server.Pomelo;

namespace Duskroll.Tests.Server;

/// <summary>Corrupted input on the account server's port. The benchmark sends a million frames, this test only some.</summary>
public sealed class FrameTests
{
    [Fact]
    public void SpoiledFramesEndTheirLineAndNothingElse()
    {
        const int Frames = 10_000;
        Assert.Equal(Frames / FrameStorm.FramesALine, FrameStorm.AtServer(Frames));
        Assert.Equal(Frames / FrameStorm.FramesALine, FrameStorm.AtClient(Frames));
    }

    [Fact]
    public void MemoryIsTakenForWhatCameAndNotForWhatIsAnnounced()
    {
        // Counts this thread only, so tests running beside this one don't disturb the measurement.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
        {
            var transporter = new Transporter(Stream.Null, _ => { }, _ => { });
            // The header announces 0xFFFFFF, that is 16,777,215 bytes, and three follow. A single
            // buffer of that size would break the limit for all hundred rounds.
            transporter.ProcessBytes([4, 0xFF, 0xFF, 0xFF, 1, 2, 3]);
        }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1_000_000);
    }
}
