namespace Duskroll.Battle.Sim;

/// Something on the battlefield that a tank collects by driving into it.
public partial class Item : Component
{
}
