namespace Duskroll.Services;

public static class QualityAccess
{
    extension(App)
    {
        /// <summary>Created on first access. The gallery and tests don't access it, and set their quality level directly.</summary>
        public static Quality Quality => App.Instance.Get<Quality>() ?? App.Instance.Object.Add(new Quality());
    }
}
