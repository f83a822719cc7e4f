/*
 * Keeps the providers of one ad type in use and finds the best one to show. The list only grows
 * through Add; the current configuration is read again at each query, so a provider whose id is
 * removed from the priorities stays in the list but is passed over.
 */
namespace Duskroll.Services.Modules.AdsModule;

public sealed partial class Ads
{
    /// <summary>The active providers of one type of ad.</summary>
    private sealed class ProviderList<T>(
        Func<AdsConfig, ProviderPriorities> priorities, Func<ProviderPriorities, List<string>> kind, Func<bool> isAllowed,
        Func<T, bool> isReady, Action<T, string, Action<bool>?> show)
        where T : IProvider
    {
        private readonly List<T> _providers = [];

        public bool HasEnabled => _providers.Exists(IsEnabled);

        public bool HasReady => _providers.Exists(IsUsable);

        private List<string> Ids => kind(priorities(Config));

        /// <summary>Returns whether the provider was added.</summary>
        public bool Add(T provider)
        {
            // Checked against the present configuration, so a provider refused now can be added by
            // a later call.
            if (_providers.Contains(provider) || !IsEnabled(provider))
                return false;
            _providers.Add(provider);
            return true;
        }

        public bool Contains(IProvider provider) => provider is T known && _providers.Contains(known);

        /// <summary>Shows an ad of the ready provider with the highest priority, and returns that provider.</summary>
        public T? Show(string placement, Action<bool>? completed)
        {
            var ids = Ids;
            // An id missing from the priorities gets index -1 and sorts to the front, but IsUsable
            // then skips it, because IsEnabled needs the id in the list.
            _providers.Sort((one, other) => ids.IndexOf(one.Id) - ids.IndexOf(other.Id));
            if (_providers.Find(IsUsable) is not { } best)
                return default;
            show(best, placement, completed);
            return best;
        }

        /// <summary>
        /// Evaluated lazily, so callers should copy the result before they change a provider's
        /// readiness.
        /// </summary>
        public IEnumerable<T> FindIdle() => _providers.Where(provider => IsEnabled(provider) && !isReady(provider));

        private bool IsEnabled(T provider) => isAllowed() && Ids.Contains(provider.Id);

        private bool IsUsable(T provider) => IsEnabled(provider) && isReady(provider);
    }
}
