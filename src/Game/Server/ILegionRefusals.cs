using Duskroll.Players.Records;

namespace Duskroll.Server;

/// Says in words why a legion, or the server in its name, refused.
public interface ILegionRefusals
{
    string Describe(Error? refusal);
}
