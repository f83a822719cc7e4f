using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

public static class ConfigurationAccess
{
    extension(App)
    {
        /// <summary>Overwrites the game's data with the server's configuration (remote configuration) and calls
        /// <paramref name="overriden"/> for each changed record. Throws an <see cref="InvalidDataException"/> when a required value is
        /// missing; changes made until then stay.</summary>
        public static void InjectMetagame(Metagame metagameJson, Action<IOverridable>? overriden = null)
        {
            new Injection(metagameJson, overriden ?? (_ => { })).Run();
            Log.Info("Applied the server's configuration");
        }

        /// <summary>Reads the timed activities of a configuration without applying them.</summary>
        public static Activity ReadActivities(Metagame metagameJson) => new Injection(metagameJson, _ => { }).ReadActivities();
    }
}
