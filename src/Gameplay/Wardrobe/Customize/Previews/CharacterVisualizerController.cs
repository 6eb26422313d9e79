/*
 * Puts the selected neighbour on the preview stage and films it with the stage's own camera. A
 * selection returns the previous figure to its pool, then spawns, places and dresses the new one.
 * The fields for the object, the neighbour and the clothes controller belong together: they are
 * filled by a selection and cleared by DespawnCharacter. The arrows do not touch the figure
 * directly but ask CharCustomizeController to show another neighbour.
 */
namespace Fernhallow;

/// <summary>Renders a copy of a neighbour for the preview in the wardrobe.</summary>
public sealed class CharacterVisualizerController : Component
{
    private SceneObject? _CharacterObject;
    private ForestCharacter? _ForestCharacter;
    private CharacterClothesController? _ClothesController;

    public static event Action<StoreClotheItemData, string>? OnSelectedCharacterClothe;
    public static event Action<ForestCharacter>? OnCharacterSelect;

    public static CharacterVisualizerController? Instance => Scenes.The<CharacterVisualizerController>();

    public required SceneObject _CharacterSpawnContainer { get; init; }
    public required CharactersDatabase _CharactersDatabase { get; init; }
    public required SceneObject _Camera { get; init; }
    public Vector2 CharacterPosition { get; init; } = WardrobePreviews.Place;

    public void OnAvatarTabSelected()
    {
        _Camera.Active = false;
        DespawnCharacter();
    }

    public void OnCharacterSelected(ForestCharacter visitor)
    {
        _Camera.Active = _CharacterSpawnContainer.Active = true;
        // During the main tutorial, the stage and the camera are switched on, but the figure on
        // the stage is not replaced.
        if (GameStates.Is(GameState.MainTutorial)) return;
        // Must come before the new neighbour is stored, because the pool of the old figure is
        // found through the old neighbour's ID.
        DespawnCharacter();
        _ForestCharacter = visitor;
        // Raised before the new figure exists. If a listener calls SetupClothes at this point,
        // nothing happens; the clothes are put on below.
        OnCharacterSelect.Raise(visitor);
        var figure = PoolManager.Instance.GetPrefabPool(_CharactersDatabase.GetCharacterByID(visitor.ID).PoolKey).Spawn(Vector2.Zero);
        _CharacterObject = figure;
        var looks = figure.Get<CharacterAnimatorController>()!;
        looks.SetFadeColor(0);
        looks.CanRespondToClothesChange = true;
        _ClothesController = figure.Part<CharacterClothesController>();
        figure.SetParent(_CharacterSpawnContainer, keepWorld: false);
        figure.Transform.Position = CharacterPosition;
        figure.Transform.Angle = 0;
        figure.Part<CharacterMaterialController>().SetCharacterMaterials(false);
        _ClothesController.SetupClothes(visitor.ClothesData);
        looks.PlayIdleAnimation(false);
    }

    public void DespawnCharacter()
    {
        // A figure that has been destroyed cannot go back to a pool; then the fields are just
        // cleared.
        if (_CharacterObject.Alive() && _ForestCharacter != null)
            PooledButtons.Return(_CharactersDatabase.GetCharacterByID(_ForestCharacter.ID).PoolKey, _CharacterObject);
        (_CharacterObject, _ForestCharacter, _ClothesController) = (null, null, null);
    }

    /// <summary>Changes the clothes of the neighbour in the preview.</summary>
    public void SetupClothes(List<CharacterClothesData> clothes) => _ClothesController?.SetupClothes(clothes);

    /// <summary>Shows the neighbour that was selected last. The arrows continue from there.</summary>
    public void GetCharacters() => Step(0);

    public void OnNextCharacterPressed() => Step(1);

    public void OnPreviousCharacterPressed() => Step(-1);

    public void OnClothesDisplayClick(StoreClotheItemData item)
    {
        // Without a neighbour and a living figure on the stage, the click is ignored and no event
        // is raised.
        if (_ForestCharacter is not { } visitor || !_CharacterObject.Alive()) return;
        _CharacterObject.Get<CharacterAnimatorController>()!.PlayGreetingAnimationOnce(false);
        // The clothes are not changed here; listeners get the item and the ID of the neighbour it
        // is meant for.
        OnSelectedCharacterClothe.Raise(item, visitor.ID);
    }

    /// <summary>Stops rendering while the preview is hidden.</summary>
    public void StopRendering() => _Camera.Active = _CharacterSpawnContainer.Active = false;

    protected override void OnCreated()
    {
        // The camera rests until a neighbour is selected, so an empty stage is not rendered.
        _Camera.Active = false;
        Listen(() => AvatarTabSelect.OnAvatarTabSelected += OnAvatarTabSelected,
            () => AvatarTabSelect.OnAvatarTabSelected -= OnAvatarTabSelected);
        Listen(() => CharacterTabSelect.OnCharacterTabSelected += OnCharacterSelected,
            () => CharacterTabSelect.OnCharacterTabSelected -= OnCharacterSelected);
    }

    private static void Step(int by)
    {
        // A step needs more neighbours than its size: step 0 needs at least one, and the arrows
        // need two, so they do nothing when a single neighbour is in the scene.
        if (CharactersManager.Instance?.CharactersInScene is not { } all || all.Count <= Math.Abs(by)) return;
        var target = CharCustomizeController.Instance;
        // FindIndex gives -1 if no neighbour is selected or the selected one is not in the scene;
        // counting then starts at the first one.
        var at = Math.Max(0, all.FindIndex(c => c.CharacterID == target.ForestCharacter?.ID));
        // Adding the count keeps the index from becoming negative, so the arrows wrap around at
        // both ends. With 4 neighbours, a step back from 0 gives (0 - 1 + 4) % 4 = 3, and a step
        // forward from 3 gives (3 + 1 + 4) % 4 = 0.
        target.Show(all[(at + by + all.Count) % all.Count].ForestCharacter);
    }
}
