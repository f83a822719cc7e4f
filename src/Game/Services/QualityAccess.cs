namespace Duskroll.Services;

public static class QualityAccess
{
    extension(App)
    {
        /// <summary>It is asked for first when the run begins; the gallery and the tests, which don't, keep the level that they
        /// set.</summary>
        public static Quality Quality => App.Instance.Get<Quality>() ?? App.Instance.Object.Add(new Quality());
    }
}
