/*
 * Holds the progress of one block as two texts and two flags, and converts it to and from a
 * dictionary. ToDictionary and SetData use the same key constants, so what one writes the other
 * can read. TilemapUnlockableBlock writes through the properties and, when it restores itself,
 * derives its state from IsUnlocked first and TimerID second.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Saved state of a <see cref="TilemapUnlockableBlock"/>.</summary>
public sealed class TilemapUnlockableBlockSaveData(string blockId) : IFirestoreSerializable
{
    /// <summary>
    /// If a key is renamed, SetData reads empty or false from dictionaries written under the old
    /// name.
    /// </summary>
    public const string BLOCK_ID_FIELD_NAME = "blockId";
    public const string TIMER_ID_FIELD_NAME = "timerId";
    public const string IS_UNLOCKED_FIELD_NAME = "unlocked";
    public const string IS_CLAIMED_FIELD_NAME = "claimed";

    [Saved] private string _blockId = blockId;
    [Saved] private string _timerId = "";
    [Saved] private bool _isUnlocked;
    [Saved] private bool _isClaimed;

    public TilemapUnlockableBlockSaveData() : this("") { }

    public TilemapUnlockableBlockSaveData(string blockId, string timerID, bool isUnlocked, bool isClaimed) : this(blockId) =>
        (_timerId, _isUnlocked, _isClaimed) = (timerID, isUnlocked, isClaimed);

    public string BlockId { get => _blockId; set => _blockId = value; }

    /// <summary>ID of the countdown. Empty until the countdown has started.</summary>
    public string TimerID { get => _timerId; set => _timerId = value; }

    public bool IsUnlocked { get => _isUnlocked; set => _isUnlocked = value; }

    public bool IsClaimed { get => _isClaimed; set => _isClaimed = value; }

    /// <summary>
    /// A shallow copy is enough: strings are immutable and the flags are values, so changing the
    /// copy leaves this record alone.
    /// </summary>
    public TilemapUnlockableBlockSaveData Clone() => (TilemapUnlockableBlockSaveData)MemberwiseClone();

    public Dictionary<string, object> ToDictionary() => new()
    {
        [BLOCK_ID_FIELD_NAME] = _blockId, [TIMER_ID_FIELD_NAME] = _timerId,
        [IS_UNLOCKED_FIELD_NAME] = _isUnlocked, [IS_CLAIMED_FIELD_NAME] = _isClaimed,
    };

    /// <summary>Reads the record from a dictionary. Values that are missing there become empty or false.</summary>
    public void SetData(IReadOnlyDictionary<string, object> map)
    {
        (_blockId, _timerId) = (Text(BLOCK_ID_FIELD_NAME), Text(TIMER_ID_FIELD_NAME));
        (_isUnlocked, _isClaimed) = (Flag(IS_UNLOCKED_FIELD_NAME), Flag(IS_CLAIMED_FIELD_NAME));

        string Text(string field) => Convert.ToString(map.GetValueOrDefault(field), CultureInfo.InvariantCulture) ?? "";
        // Null gives false and a number gives true unless it is 0. Text that doesn't spell true or
        // false throws, when SetData has already replaced both texts.
        bool Flag(string field) => Convert.ToBoolean(map.GetValueOrDefault(field), CultureInfo.InvariantCulture);
    }
}
