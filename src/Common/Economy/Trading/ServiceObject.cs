namespace Fernhallow;

/// <summary>Something that is done for a price.</summary>
public sealed class ServiceObject : GenericObject
{
    public string name { get; init; } = "";
    public Sprite? sprite { get; init; }

    /// <summary>What happens when it is bought; nothing for "&lt;none&gt;". Only what <see cref="OnTrade"/> knows can be named.</summary>
    public string classToExcecute { get; init; } = "";

    /// <summary>Tells authors in which module that is.</summary>
    public string assemblyOfClass { get; init; } = "";

    public void excecuteBuyClass(NStoreObject store, IReadOnlyList<double> costs, IReadOnlyList<NCurrency> currencies)
    {
        if (classToExcecute is not ("" or "<none>")) OnTrade.Find(classToExcecute)?.Invoke(this, store, costs, currencies);
    }
}

/// <summary>What the bought services do.</summary>
public static class OnTrade
{
    private static readonly Dictionary<string, Handler> _handlers = new(StringComparer.Ordinal);

    public delegate void Handler(ServiceObject service, NStoreObject store, IReadOnlyList<double> costs,
        IReadOnlyList<NCurrency> currencies);

    /// <summary>Makes a service's work known. Registrations outlive a restart.</summary>
    public static void Register(string name, Handler handler) => _handlers[name] = handler;

    internal static Handler? Find(string name) => _handlers.GetValueOrDefault(name);
}
