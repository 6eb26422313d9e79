namespace Fernhallow;

/// <summary>Slot for an item in a long list that is shown page by page.</summary>
public abstract class ItemLogCore : Component
{
    /// <summary>Shows the item at <paramref name="startIndex"/> + <paramref name="i"/> of the window's list.</summary>
    public abstract void Configure(int i, int startIndex);

    /// <summary>Clears the slot.</summary>
    public abstract void DisableSlot();
}
