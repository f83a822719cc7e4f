using Duskroll.Data;

namespace Duskroll.Battle.View.Hud;

/// A running effect of special ammo; it goes when its time is over.
public sealed class AmmoSkillIconItem : TimedIcon
{
    public AmmoData? AmmoData { get; private set; }

    public void Init(AmmoData ammoData, float time)
    {
        AmmoData = ammoData;
        Begin(ammoData.Thumbnail, time);
    }

    protected override void OnTimeOver() => Active = false;
}
