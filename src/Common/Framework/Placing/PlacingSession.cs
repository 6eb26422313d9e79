namespace Fernhallow;

/// <summary>
/// One thing in the player's hand, with its price. It ends once: by <see cref="Confirm"/>, by <see cref="Cancel"/>, or because something
/// else is taken up.
/// </summary>
public sealed class PlacingSession
{
    private readonly PlaceableObjects_Builder _builder;

    internal PlacingSession(PlaceableObjects_Builder builder, PlacingType type, PlaceableObject? held = null) =>
        (_builder, Type, Held) = (builder, type, held);

    public PlacingType Type { get; }

    /// <summary>Taken when it is confirmed.</summary>
    public int Price { get; init; }

    /// <summary>Null until it has been made.</summary>
    public PlaceableObject? Held { get; internal set; }

    public bool IsOver => _builder.Current != this;

    /// <summary>It gets its place, and is paid.</summary>
    public void Confirm()
    {
        if (!IsOver) _builder.ConfirmPlacing();
    }

    /// <summary>It goes back to where it came from, and costs nothing.</summary>
    public void Cancel()
    {
        if (IsOver) return;
        if (Held.Alive()) _builder.CancelPlacing();
        else _builder.AbandonPlacing();
    }
}
