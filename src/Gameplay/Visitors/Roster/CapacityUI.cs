/*
 * Shows how many neighbours live in the village against its capacity, and offers one more place
 * for coins. Compose builds the labels and the button for the panel, and OnStarted subscribes
 * Show, which rewrites the texts from the manager's saved data. A click only calls the manager,
 * whose capacity event leads back to Show, so the panel keeps no count of its own.
 */
namespace Fernhallow;

/// <summary>Panel that shows for how many neighbours the village has room, and sells one more place until the limit is reached.</summary>
public sealed class CapacityUI : Component
{
    private CharactersManager _CharacterManager = null!; // set in OnStarted

    public CharacterCapacityData _CapacityData { get; init; } = Resources.Load<CharacterCapacityData>(CharacterCapacityData.Path)!;
    public required Label _CapacityText { get; init; }
    public required Label RoomText { get; init; }
    public required Label _IncreaseCapacityText { get; init; }
    public required SceneObject IncreaseButton { get; init; }

    /// <summary>
    /// Without enough coins the manager returns without raising its event, so the panel stays as it
    /// is.
    /// </summary>
    public void IncreaseMaxCapacity() => _CharacterManager.IncreaseMaxCapacity();

    internal static SceneObject Compose(RectLayout place)
    {
        var text = Ui.Text("", RectLayout.At(0, 0.5f, 280, 40, 52, 16), 26, FontWeight.ExtraBold, TextAlign.Left);
        var left = Ui.Text("", RectLayout.At(0, 0.5f, 280, 28, 52, -12), 19, align: TextAlign.Left);
        var more = Ui.TextButton("", null, RectLayout.At(1, 0.5f, 330, 70, 390, 0), ButtonStyle.Secondary);
        var panel = new CapacityUI
        {
            _CapacityText = text.Label(), RoomText = left.Label(), _IncreaseCapacityText = more.Label(), IncreaseButton = more,
        };
        more.Button().Clicked += panel.IncreaseMaxCapacity;
        return Ui.Container("Capacity", place, Ui.StretchedImage("ui-answer", RectLayout.Fill(-16, -12, -48, -18)),
            Ui.Image("icon-paw", RectLayout.At(0, 0.5f, 44, 44, 0, 4)), text, left, more).With(panel);
    }

    protected override void OnStarted()
    {
        _CharacterManager = CharactersManager.Instance!;
        _CharacterManager.Loaded.Subscribe(this, Show);
        Listen(_CharacterManager, c => c.OnCapacityChange += Show, c => c.OnCapacityChange -= Show);
        Listen(_CharacterManager, c => c.OnCharacterUnlocked += Count, c => c.OnCharacterUnlocked -= Count);
        Listen(() => Localization.OnLanguageChanged += Show, () => Localization.OnLanguageChanged -= Show);
    }

    /// <summary>
    /// A newcomer changes the count but not the capacity, so inviting one raises only this event
    /// and not OnCapacityChange.
    /// </summary>
    private void Count(ForestCharacter newcomer) => Show();

    private void Show()
    {
        var (village, room) = (_CharacterManager, _CharacterManager.SavedData.currentCapacity);
        var neighbours = village.CurrentCharactersNumber();
        _CapacityText.Text = Localization.GetFormat("Visitor_Capacity", neighbours, room);
        // With 3 neighbours and room for 5, the text announces 2 free places. A count equal to or
        // above the room gives the text for no room.
        RoomText.Text = neighbours < room ? Localization.GetPlural("Visitor_RoomFor", Numbers.Format(room - neighbours))
            : Localization.Get("Visitor_NoRoom");
        _IncreaseCapacityText.Text = Localization.GetFormat("Visitor_MoreRoom", _CapacityData.PriceToIncreaseCapacity);
        // The button disappears once the capacity is above MaximumCapacity. A shortage of coins
        // doesn't hide it.
        IncreaseButton.Active = village.CanIncreaseCapacity;
    }
}
