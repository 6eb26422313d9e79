namespace Fernhallow;

/// <summary>
/// Marks one cell under an object while the player holds the object. The mark is red if the object can't be placed there.
/// </summary>
public sealed class Tilemap2D_GO_OverlayBlock : Component
{
    public const string PROPERTY_COLOR_LINES_01 = "Lines_Color_01";
    public const string PROPERTY_COLOR_LINES_02 = "Lines_Color_02";
    public const string PROPERTY_COLOR_BACKGROUND = "Outline_Color";

    private static readonly Color _fits = Color.Hex("#8FD16A");
    private static readonly Color _collides = Color.Hex("#E8604C");

    /// <summary>Position of the marked cell within the object.</summary>
    public Vector2 Coord { get; set; }

    /// <summary>Colours that the sprites of the mark share.</summary>
    public Palette? targetMaterial { get; set; }

    public IReadOnlyList<SpriteRenderer> renderers { get; set; } = [];

    [SortingLayer]
    public string SortingLayer { get; set; } = SortingLayers.Default;
    public int SortingOrder { get; set; }

    public bool IsActived
    {
        get;
        set => Owner.Active = field = value;
    }

    public bool IsValidPos
    {
        get;
        set
        {
            field = value;
            if (targetMaterial == null) return;
            var color = value ? _fits : _collides;
            targetMaterial[PROPERTY_COLOR_LINES_01] = color;
            targetMaterial[PROPERTY_COLOR_LINES_02] = color.Fade(0.7f);
            targetMaterial[PROPERTY_COLOR_BACKGROUND] = color.Fade(0.4f);
        }
    } = true;

    public void UpdateSorting()
    {
        foreach (var renderer in renderers)
        {
            renderer.SortingLayer = SortingLayer;
            renderer.Order = SortingOrder;
        }
    }
}
