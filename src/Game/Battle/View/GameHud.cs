using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View;

/// What lies over the battle: the score, the map, the own tank's state and the controls.
public sealed partial class GameHud : Widget
{
    public void ShowScore(string own, string enemies, string timeLeft) => (_ownScore.Text, _enemyScore.Text, _time.Text) = (own, enemies, timeLeft);

    public void ShowEnergy(int energy, int most)
    {
        _energy.Value = energy / (float)most;
        _energyText.Text = string.Create(System.Globalization.CultureInfo.CurrentCulture, $"{energy:N0} / {most:N0}");
    }

    /// Lets a tank's name and energy float over it.
    public TankTag AddTag(SceneObject tank, string name, bool isEnemy)
    {
        var tag = new TankTag(tank, name, isEnemy ? Look.Enemy : Look.Ally);
        _tags.Object.AddChild(tag.Object);
        return tag;
    }

    public void ShowPing(int milliseconds) => _ping.Text = Texts.Ping.GetLocalized(milliseconds.ToString());
}
