namespace Fernhallow;

/// <summary>A service that the player can buy in stores. It runs an action after the payment.</summary>
public sealed class ServiceObject : GenericObject
{
    public string name { get; init; } = "";
    public Sprite? sprite { get; init; }

    /// <summary>
    /// Name of the handler in <see cref="OnTrade"/> that runs after the purchase. Empty or "&lt;none&gt;" for no handler.
    /// </summary>
    public string classToExcecute { get; init; } = "";

    /// <summary>Module that contains the handler, as a note for authors.</summary>
    public string assemblyOfClass { get; init; } = "";

    public void excecuteBuyClass(NStoreObject store, IReadOnlyList<double> costs, IReadOnlyList<NCurrency> currencies)
    {
        if (classToExcecute is not ("" or "<none>")) OnTrade.Find(classToExcecute)?.Invoke(this, store, costs, currencies);
    }
}

/// <summary>Registry of the handlers for services that the player buys.</summary>
public static class OnTrade
{
    private static readonly Dictionary<string, Handler> _handlers = new(StringComparer.Ordinal);

    public delegate void Handler(ServiceObject service, NStoreObject store, IReadOnlyList<double> costs,
        IReadOnlyList<NCurrency> currencies);

    /// <summary>Registers the handler of a service. Registrations survive a restart of the game within the process.</summary>
    public static void Register(string name, Handler handler) => _handlers[name] = handler;

    internal static Handler? Find(string name) => _handlers.GetValueOrDefault(name);
}
