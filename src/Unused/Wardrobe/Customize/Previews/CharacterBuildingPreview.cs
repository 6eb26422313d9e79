/*
 * Shows a pooled neighbour and a building made from its prefab, each under its own parent object,
 * and puts the neighbour at one of the building's spots. Either can be loaded first: LoadCharacter
 * and Show both end by selecting spot 0, which has an effect once both are there. Each load method
 * first calls its clear method, which returns the neighbour to its pool or destroys the building.
 * The clothes list belongs to the current neighbour and is emptied when another one is loaded.
 */
namespace Fernhallow;

/// <summary>Shows authors a neighbour in any clothes, at any place of a building.</summary>
public sealed class CharacterBuildingPreview : Component
{
    /// <summary>
    /// Number of the current building request. If it is 4, loading a building makes it 5 and the
    /// callback remembers 5; a second load or a clear makes it 6, so the first callback sees a
    /// difference and destroys its late object.
    /// </summary>
    private int _loading;

    /// <summary>
    /// Stays -1 until SelectCharacterSpot has placed a neighbour for the first time.
    /// </summary>
    public int selectedCharacterSpotOption { get; private set; } = -1;
    public string loadedCharacterID { get; private set; } = "";
    public string loadedClothingID { get; private set; } = "";
    public string loadedBuildingID { get; private set; } = "";
    public string playingAnimationName { get; private set; } = "";
    public SceneObject? loadedCharacterGO { get; private set; }
    public SceneObject? loadedBuildingGO { get; private set; }
    public List<CharacterClothesData> loadedClothesData { get; } = [];
    public Animator? loadedCharacterAnimator { get; private set; }
    public BuildingData? loadedBuildingData { get; private set; }
    public ActivityBuilding? loadedActivityBuilding { get; private set; }

    public CharactersDatabase charactersDatabase { get; init; } = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!;
    public ClothesInventoryDatabase clothesInventoryDatabase { get; init; } =
        Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!;

    public SceneObject characterParent => field ??= Owner.Part("ParentCharacter");
    public SceneObject buildingParent => field ??= Owner.Part("ParentBuilding");

    public void LoadCharacter(string characterID)
    {
        ClearCharacter();
        loadedCharacterID = characterID;
        // The neighbour is borrowed from the pool of its PoolKey, and ClearCharacter has to give
        // it back to the same pool.
        var figure = PoolManager.Instance.GetPrefabPool(charactersDatabase.GetCharacterByID(characterID).PoolKey).Spawn(Vector2.Zero);
        loadedCharacterGO = figure;
        figure.Get<CharacterAnimatorController>()?.SetFadeColor(0);
        loadedCharacterAnimator = figure.Part<Animator>();
        figure.SetParent(characterParent, keepWorld: false);
        figure.Transform.Position = Vector2.Zero;
        figure.Transform.Angle = 0;
        figure.Part<CharacterMaterialController>().SetCharacterMaterials(false);
        // The call inside ClearCharacter dressed the previous figure; this one puts the default
        // clothes on the new figure.
        ClearClothing();
        SelectCharacterSpot(0);
    }

    public void ClearCharacter()
    {
        // Done while the figure is still held, so that Dress puts the default clothes back on it
        // before it returns to the pool.
        ClearClothing();
        StopAnimation();
        if (!loadedCharacterGO.Alive()) return;
        // the figure goes back to its pool, and its animation has to run when the figure is used again
        loadedCharacterAnimator?.Enabled = true;
        // The pool is found through loadedCharacterID, so the ID can be reset only after this
        // call.
        PooledButtons.Return(charactersDatabase.GetCharacterByID(loadedCharacterID).PoolKey, loadedCharacterGO);
        (loadedCharacterID, loadedCharacterGO, loadedCharacterAnimator) = ("", null, null);
    }

    public void LoadClothing(string clothingID)
    {
        ClearClothing();
        loadedClothingID = clothingID;
        if (clothesInventoryDatabase.GetClothesDataByID(clothingID) is { } item)
            CharacterClothesController.ChangeClothesToCurrentList(loadedClothesData, item, out _, out _);
        Dress();
    }

    public void ClearClothing()
    {
        loadedClothesData.Clear();
        loadedClothingID = "";
        Dress();
    }

    public void PlayAnimation(string name)
    {
        if (loadedCharacterAnimator is not { } animator) return;
        animator.Enabled = true;
        animator.Play(name);
        playingAnimationName = name;
    }

    public void StopAnimation()
    {
        loadedCharacterAnimator?.Enabled = false;
        playingAnimationName = "";
    }

    public void LoadBuilding(string buildingID)
    {
        ClearBuilding();
        loadedBuildingID = buildingID;
        loadedBuildingData = AssetReferencesManager.Instance.GetAssetReference(buildingID) as BuildingData;
        // Read after ClearBuilding has raised the number, so it identifies this request and no
        // earlier one.
        var mine = _loading;
        loadedBuildingData?.BuildingPrefab.Instantiate(null, made =>
        {
            // Another building was selected while this one was loading.
            if (mine != _loading) made?.Destroy();
            else if (made != null) Show(made);
        });
    }

    public void ClearBuilding()
    {
        // Also makes a building that is still loading outdated, so clearing alone is enough to
        // keep it from appearing later.
        _loading++;
        loadedBuildingGO?.Destroy();
        (loadedBuildingID, loadedBuildingData, loadedBuildingGO, loadedActivityBuilding) = ("", null, null, null);
        // Removes whatever else is left under the parent. The loop runs over a copy, so it doesn't
        // matter if Destroy changes the list of children.
        foreach (var rest in buildingParent.Children.ToArray()) rest.Destroy();
    }

    public void SelectCharacterSpot(int spotIndex)
    {
        // Called also when just one of the two is loaded; then nothing happens, and the later load
        // selects the spot.
        if (loadedActivityBuilding is not { } building || !loadedCharacterGO.Alive()) return;
        // With 3 spots the indexes 0 to 2 are accepted, and 3 leaves figure and selection as they
        // are. A building without spots ignores even index 0.
        if (spotIndex >= building.InteractingSpots.Count) return;
        selectedCharacterSpotOption = spotIndex;
        // World coordinates are used because the figure hangs under characterParent and not under
        // the building.
        loadedCharacterGO.Transform.WorldPosition = building.InteractingSpots[spotIndex].SpotPosition;
    }

    private void Show(SceneObject made)
    {
        loadedBuildingGO = made;
        loadedActivityBuilding = made.GetBelow<ActivityBuilding>(includeInactive: true).FirstOrDefault();
        foreach (var tiles in made.GetBelow<GhostTilesController>(includeInactive: true)) tiles.SetVisible(false);
        made.SetParent(buildingParent, keepWorld: false);
        // Set after the change of parent, so that the building stands unrotated at the origin of
        // buildingParent.
        made.Transform.Position = Vector2.Zero;
        made.Transform.Angle = 0;
        SelectCharacterSpot(0);
    }

    /// <summary>Puts the selected clothes on the neighbour. If there are none, it wears the default clothes.</summary>
    private void Dress()
    {
        if (loadedCharacterGO.Alive()) loadedCharacterGO.Part<CharacterClothesController>().SetupClothes(loadedClothesData);
    }
}
