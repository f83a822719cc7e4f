using Duskroll.Events.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// The pages about what comes next, in the home screen's place.
public abstract class CareerPage<T> : WindowPage where T : CareerWindow, new()
{
    public override string Name => $"windows/{typeof(T).Name}";

    public override Type Window => typeof(T);

    protected override void Open(ScreenManager manager) => manager.ShowScreen(manager.Take<T>().Screen);
}

public sealed class RanksPage : CareerPage<RankListWindow>;

public sealed class LevelsPage : CareerPage<LevelRewardPack>;

public sealed class LeaguesPage : CareerPage<LeagueProgressionPopUp>;
