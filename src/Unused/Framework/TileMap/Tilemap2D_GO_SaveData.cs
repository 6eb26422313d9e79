using System.Globalization;

namespace Fernhallow;

/// <summary>Saved state of an object on the tile map: its kind, its place and its direction.</summary>
public sealed class Tilemap2D_GO_SaveData : IFirestoreSerializable, ICloneable
{
    public const string DATA_ID_FIELD_NAME = "dataId";
    public const string DIRECTION_FIELD_NAME = "dir";
    public const string XORIGIN_FIELD_NAME = "x";
    public const string YORIGIN_FIELD_NAME = "y";
    public const string SCENE_ID_FIELD_NAME = "sceneId";

    // Angles of objects, and of horizontal and vertical fences. They differ slightly, because fences with the same angle would get the same
    // depth.
    private const float NEUTRAL_ISOMETRIC_ROTATION = -45;
    private const float HORIZONTAL_ISOMETRIC_ROTATION = -45.01f;
    private const float VERTICAL_ISOMETRIC_ROTATION = -44.99f;

    [Saved] private string _objectTag = "";
    [Saved] private Vector3Int _originCoord;
    [Saved] private Tilemap2D_GO_Direction _direction;
    [Saved] private string _dataId = "";
    [Saved] private string _sceneId = "";
    [Saved] private bool hasFinishedTimer;

    private Tilemap2D_GO_Data? _gameobjectData;

    public Tilemap2D_GO_SaveData() { }

    public Tilemap2D_GO_SaveData(Tilemap2D_GO_Data data) => GameobjectData = data;

    public string ObjectTag { get => _objectTag; set => _objectTag = value; }

    public string SceneId { get => _sceneId; set => _sceneId = value; }

    public bool HasFinishedTimer { get => hasFinishedTimer; set => hasFinishedTimer = value; }

    public int xOrigin { get => _originCoord.x; set => _originCoord = _originCoord with { x = value }; }

    public int yOrigin { get => _originCoord.y; set => _originCoord = _originCoord with { y = value }; }

    public Vector2Int OriginCoord
    {
        get => new(_originCoord.x, _originCoord.y);
        set => _originCoord = new Vector3Int(value.x, value.y, _originCoord.z);
    }

    public Tilemap2D_GO_Direction Direction { get => _direction; set => _direction = value; }

    public string DataId { get => _dataId; set => (_dataId, _gameobjectData) = (value, null); }

    /// <summary>The registered data of this kind of objects, or null.</summary>
    public Tilemap2D_GO_Data? GameobjectData
    {
        get => _gameobjectData ??= AssetReferencesManager.Instance.GetAssetReference(_dataId) as Tilemap2D_GO_Data;
        set => (_dataId, _gameobjectData) = (value?.ID ?? "", value);
    }

    /// <summary>Size in cells in the object's current direction.</summary>
    public Vector2Int DynamicSize
    {
        get
        {
            var size = GameobjectData?.GridSize ?? new Vector2Int(1, 1);
            return _direction is Tilemap2D_GO_Direction.FrontLeft or Tilemap2D_GO_Direction.BackRight
                ? size : new Vector2Int(size.y, size.x);
        }
    }

    public void TurnRigh() => _direction = (Tilemap2D_GO_Direction)(((int)_direction + 1) % 4);

    public Dictionary<string, object> ToDictionary() => new()
    {
        [DIRECTION_FIELD_NAME] = (int)_direction, [XORIGIN_FIELD_NAME] = _originCoord.x, [YORIGIN_FIELD_NAME] = _originCoord.y,
    };

    /// <summary>Reads the record from a dictionary. Values that are missing there become 0.</summary>
    public void SetData(IReadOnlyDictionary<string, object> map)
    {
        _direction = (Tilemap2D_GO_Direction)Number(DIRECTION_FIELD_NAME);
        _originCoord = new Vector3Int(Number(XORIGIN_FIELD_NAME), Number(YORIGIN_FIELD_NAME));

        int Number(string field) => Convert.ToInt32(map.GetValueOrDefault(field), CultureInfo.InvariantCulture);
    }

    /// <summary>Copies only place and direction. The caller has to set the kind of the object.</summary>
    public object Clone() => new Tilemap2D_GO_SaveData { _originCoord = _originCoord, _direction = _direction };

    public Vector2 GetPivotOffset(Tile2DContent content) => GameobjectData?.GetSortingPivotOffset(DynamicSize, content) ?? Vector2.Zero;

    public float CalculateIsometricRotation(Tile2DContent content)
    {
        if (content.HasFlag(Tile2DContent.FenceUpHor)) return HORIZONTAL_ISOMETRIC_ROTATION;
        if (content.HasFlag(Tile2DContent.FenceUpVer)) return VERTICAL_ISOMETRIC_ROTATION;
        if (content.HasFlag(Tile2DContent.FenceDownHor)) return HORIZONTAL_ISOMETRIC_ROTATION;
        if (content.HasFlag(Tile2DContent.FenceDownVer)) return VERTICAL_ISOMETRIC_ROTATION;
        var size = DynamicSize;
        return (size.x, size.y) switch
        {
            (2 or 3, 1) => HORIZONTAL_ISOMETRIC_ROTATION,
            (1, 2 or 3) => VERTICAL_ISOMETRIC_ROTATION,
            _ => NEUTRAL_ISOMETRIC_ROTATION,
        };
    }
}
