namespace Fernhallow;

/// <summary>
/// The placing of one object, with its price. The session ends once: with <see cref="Confirm"/>, with <see cref="Cancel"/>, or when the
/// player starts to place another object.
/// </summary>
public sealed class PlacingSession
{
    private readonly PlaceableObjects_Builder _builder;

    internal PlacingSession(PlaceableObjects_Builder builder, PlacingType type, PlaceableObject? held = null) =>
        (_builder, Type, Held) = (builder, type, held);

    public PlacingType Type { get; }

    /// <summary>Price that the player pays on confirmation.</summary>
    public int Price { get; init; }

    /// <summary>The object that the player is placing. Null until it has been created.</summary>
    public PlaceableObject? Held { get; internal set; }

    public bool IsOver => _builder.Current != this;

    /// <summary>Places the object and pays the price.</summary>
    public void Confirm()
    {
        if (!IsOver) _builder.ConfirmPlacing();
    }

    /// <summary>Returns a moved object to its old place, or removes a new one. The player pays nothing.</summary>
    public void Cancel()
    {
        if (IsOver) return;
        if (Held.Alive()) _builder.CancelPlacing();
        else _builder.AbandonPlacing();
    }
}
