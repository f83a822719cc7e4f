/*
 * Shows reward tiles in their stages, gain tiles with counters, and the bars that measure
 * progress. Make yields three plates; the tiles are built in place, but the progress lines and
 * stat rows are made first because their values go in through Show. Two static rewards are shared
 * by the tiles.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>Rewards, and the progress towards them.</summary>
public sealed class RewardsPage : WidgetsPage
{
    private static readonly Reward _crate = new(new("chests/silver-crate"), "", "Silver Crate");
    private static readonly Reward _gold = new(Icons.Get("gold"), "250");

    public override string Name => "widgets/rewards";

    protected override IEnumerable<Widget> Make()
    {
        // The stages come from the enum, so a new one gets a tile in both lines by itself. In the
        // first line only Ready uses the gold reward, the others the crate.
        yield return Plate(new(40, -40), new(1180, 470), "RewardTile",
            Line(
                [.. Enum.GetValues<RewardTile.Stage>()
                    .Select(s => new RewardTile(s == RewardTile.Stage.Ready ? _gold : _crate) { State = s })]),
            Line(
                [
                    .. Enum.GetValues<RewardTile.Stage>().Select(s => new RewardTile(_gold) { State = s, Size = new(104) }),
                    new RewardTile(new(new("patterns/splinter"), "", "Splinter")) { Size = new(220, 180) },
                ]));
        // The first number is the sum of its caption, 240 + 72 = 312; the two are written
        // separately and must be changed together.
        yield return Plate(new(40, -550), new(1180, 490), "GainTile, Counter",
            Line(
                new GainTile(Icons.Get("silver"), "240 for the win · 72 found") { Size = new(420, 156), Number = { Value = 312 } },
                new GainTile(Icons.Get("tech-points"), "Tech") { Size = new(300, 156), Number = { Value = 16 } }),
            Line(
                new GainTile(Icons.Get("gold"), "Gold") { Number = { Value = 200 } },
                new GainTile(Icons.Get("silver"), "Silver") { Number = { Value = 2000 } },
                new GainTile(new("patterns/ember"), "Ember paint") { Number = { Text = "7 days" } }));
        var rank = new ProgressLine("Master Sergeant");
        // The last number is what is still missing: 2,900 - 2,785 = 115.
        rank.Show(2785, 2900, 115);
        var mission = new ProgressLine("Destroy <color=#FFBE55>10</color> enemy tanks");
        // 10 of 10 shows a line that is full.
        mission.Show(10, 10);
        var level = new ProgressLine("Level 12");
        level.Show(7400, 8100);
        var (attack, armour, speed) = (new StatRow("Attack"), new StatRow("Armour"), new StatRow("Movement"));
        // Each row brings its own format: N0 drops the decimals, while N1 keeps one, as in 90.2.
        attack.Show(575, 30, 900, static v => $"{v:N0}", 700);
        armour.Show(1799, 0, 3600, static v => $"{v:N0}");
        speed.Show(90.2f, -12.7f, 140, static v => $"{v:N1}");
        yield return Plate(new(1260, -40), new(620, 1000), "ProgressLine, StatRow, Pips",
            rank, mission, level, new Divider("Turret"), attack, armour, speed,
            new Pips { Reached = 5, ShowsNext = true, Height = 12 });
    }
}
