namespace Fernhallow;

/// <summary>Saved position and kind of an object on the grid.</summary>
public sealed class PlaceableObject_SaveData
{
    [Saved] private Vector3Int _coord;
    [Saved] private PlaceableDirection _direction = PlaceableDirection.Down;
    [Saved] private string _dataId = "";
    [Saved] private PlaceableObjectData? _data; // written to the save, but never read from it, because the id names the asset

    public Vector3Int Coord { get => _coord; set => _coord = value; }

    public PlaceableDirection Direction { get => _direction; set => _direction = value; }

    [Holds("buildings")]
    public string DataId { get => _dataId; set => (_dataId, _data) = (value, null); }

    /// <summary>The registered asset with this id. Null if it is no longer registered.</summary>
    public PlaceableObjectData? Data
    {
        get
        {
            if (_data == null && _dataId.Length > 0)
                _data = AssetReferencesManager.Instance.GetAssetReference(_dataId) as PlaceableObjectData;
            if (_data == null) Log.Warning("Placeable data is null for id: " + _dataId);
            return _data;
        }
        set
        {
            if (value != null) _dataId = value.ID;
            _data = value;
        }
    }
}

/// <summary>Properties that all objects of one kind on the grid share.</summary>
public class PlaceableObjectData : AssetReference
{
    public override string ID { get; set; } = "";

    /// <summary>Width and depth in cells while the object faces down.</summary>
    public Vector2Int Size { get; set; } = new(1, 1);
    public string MyPoolKey { get; set; } = "";
    public TemplateReference BuildingPrefab { get; set; } = new("");
    public int ContentMask { get; set; } = PlaceableContents.Building;

    // While the player places an object, it is drawn above everything on the map.
    public virtual int DraggingSortingOrder => 100;
    public virtual int PositioningSortingOrder => 100;
    public virtual int ConfirmingSortingOrder => 0;
    public virtual int PlacedSortingOrder => 0;

    public override bool ValidateAsset()
    {
        if (ID.Length == 0) Log.Error("PlaceableData for: " + Name + " has no ID");
        if (MyPoolKey.Length > 0) return ID.Length > 0;
        Log.Error("PlaceableData for: " + Name + " has no Pool Key");
        return false;
    }

    /// <summary>
    /// Returns the point by which the object is sorted into the drawing order, relative to the centre of the object's first cell.
    /// </summary>
    public virtual Vector2 GetPivotOffset(Vector2Int dynamicSize) => SortingPivots.Of(dynamicSize);

    public virtual float GetIsometricRotation(Vector2Int dynamicSize) => (dynamicSize.x, dynamicSize.y) switch
    {
        (1 or 2, 1) => -45,
        (3, 1) => -45.01f,
        (1, 2 or 3) => -44.99f,
        _ => -45,
    };
}
