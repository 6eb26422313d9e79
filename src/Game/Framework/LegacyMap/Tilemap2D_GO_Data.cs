namespace Fernhallow.Framework;

/// <summary>Which way an object of the legacy map faces; turning to the right goes through them in this order.</summary>
public enum Tilemap2D_GO_Direction
{
    FrontRight,
    FrontLeft,
    BackLeft,
    BackRight,
}

/// <summary>What all objects of one kind on the legacy map have in common.</summary>
public class Tilemap2D_GO_Data : AssetReference
{
    public override string ID { get; set; } = "";

    public Tile2DContent tileContent { get; set; }

    /// <summary>Cells that it covers, facing to the front left.</summary>
    public Vector2Int GridSize { get; set; } = new(1, 1);

    public string MyPoolKey { get; set; } = "";

    public override bool ValidateAsset() => ID.Length > 0 && MyPoolKey.Length > 0;
}
