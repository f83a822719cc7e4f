using Duskroll.Engine.Platform;

namespace Duskroll.Services;

public sealed partial class AppRater
{
    public sealed class Config
    {
        private const string AnySystem = "*";

        public bool Enabled = true;

        /// Asks more urgently.
        public bool HardMessage;

        /// Store pages by a part of the system's name.
        public Dictionary<string, string>? Url;

        /// With the pages that the server has told of.
        public static Config Default => new() { Url = AppleStoreUrl.Length > 0 ? new() { ["IPhone"] = AppleStoreUrl, [AnySystem] = GooglePlayUrl } : new() { [AnySystem] = GooglePlayUrl } };

        /// The page for this device, if there is one.
        public string? GetOSUrl()
        {
            foreach (var (system, url) in Url ?? [])
            {
                if (Device.Platform.Contains(system, StringComparison.Ordinal))
                    return url;
            }
            return Url?.GetValueOrDefault(AnySystem);
        }
    }
}
