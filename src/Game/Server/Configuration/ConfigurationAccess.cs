using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

public static class ConfigurationAccess
{
    extension(App)
    {
        /// <summary>Writes the server's configuration over the game's own data, and tells of each record that it changed. Throws an
        /// <see cref="InvalidDataException"/> when it lacks what it must have; what was written until then stays.</summary>
        public static void InjectMetagame(Metagame metagameJson, Action<IOverridable>? overriden = null)
        {
            new Injection(metagameJson, overriden ?? (_ => { })).Run();
            Log.Info("The server's configuration is in force");
        }

        /// <summary>What a configuration tells of the timed activities, by the records that are current.</summary>
        public static Activity ReadActivities(Metagame metagameJson) => new Injection(metagameJson, _ => { }).ReadActivities();
    }
}
