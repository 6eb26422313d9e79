/*
 * Takes one figure at a time through the arrival. The window calls OnCharacterUnlocked, which gets
 * the figure from its pool, whitens it and fills in the texts; events of the animation then bring
 * out its colours and let it greet, and ClearStage hands it back when the window hides. Skipping
 * reaches this class through the static OnBFDTapExit, and the end of the animation is reported
 * back through OnFinishedAnimation. Only one figure is remembered, so ClearStage has to run before
 * the next neighbour arrives.
 */
namespace Fernhallow;

/// <summary>
/// Controls the figure in the arrival window <see cref="CharacterBFD_UI"/>. The new neighbour appears as a white shape, gets its colours
/// and greets.
/// </summary>
public sealed class BFDAnimationController : Component
{
    private const string _SalutationAnimationKey = "char_action_IdleBase_2";

    private SceneObject? _CharacterObject;
    private ForestCharacter? _ForestCharacter;
    private Tween? _fade;

    public static BFDAnimationController? Instance => Scenes.The<BFDAnimationController>();

    /// <summary>Raised when the arrival animation has played to its end.</summary>
    public static event Action? OnFinishedAnimation;

    public required SceneObject _CharacterSpawnContainer { get; init; }

    public required Label NameText { get; init; }
    public required Image HomeImage { get; init; }
    public required Label HomeText { get; init; }

    /// <summary>
    /// Looked up at each use and null while no figure is on the stage, so that a late animation
    /// event or routine has no effect.
    /// </summary>
    private CharacterAnimatorController? Looks => _CharacterObject?.Get<CharacterAnimatorController>();

    public void OnCharacterUnlocked(ForestCharacter character)
    {
        _ForestCharacter = character;
        var data = CharactersManager.Instance!.GetCharacterDataByID(character.ID);
        _CharacterObject = PoolManager.Instance.GetPrefabPool(data.PoolKey).Spawn();
        // 1 is completely white, 0 shows the figure's own colours.
        Looks!.SetFadeColor(1);
        _CharacterObject.SetParent(_CharacterSpawnContainer, keepWorld: false);
        (_CharacterObject.Transform.Position, _CharacterObject.Transform.Depth, _CharacterObject.Transform.Angle) = (Vector2.Zero, 0, 0);
        _CharacterObject.Part<CharacterMaterialController>().SetCharacterMaterials(false);
        SetupClothes(character.ClothesData);
        Looks.Figure.LooksLeft = false;
        Looks.PlayAnimation(FigureClips.Idle, false);
        ShowTexts(character);
        Run(CancelRequestOnObject());
    }

    public void SetupClothes(List<CharacterClothesData> clothes) =>
        _CharacterObject?.Part<CharacterClothesController>().SetupClothes(clothes);

    /// <summary>Fades the figure from white to its own colours. Then the neighbour greets.</summary>
    public void FadeCharacterSprite()
    {
        if (Looks is not { } looks) return;
        _fade?.Kill();
        var value = 1f;
        // The setter writes each step to the local value, which the getter reads, and to the
        // figure, so the fade runs from 1 down to 0.
        _fade = Tweens.To(this, () => value, v => looks.SetFadeColor(value = v), 0f, 1.5f, 0.4f).OnComplete(Salute);
    }

    /// <summary>
    /// Shows the figure in its own colours at once, since 0 means no white. A running fade is
    /// stopped first because its next step would overwrite this, and the greeting comes from the
    /// routine instead.
    /// </summary>
    public void SetCharacterColorToWhite()
    {
        _fade?.Kill();
        Looks?.SetFadeColor(0);
        Run(DelayToSetSalutationAnimation());
    }

    public void OnTapExit() => Run(DelayToSetSalutationAnimation());

    public void OnFinishedAnimationAppear() => OnFinishedAnimation.Raise();

    protected override void OnStarted() =>
        Listen(() => CharacterBFD_UI.OnBFDTapExit += OnTapExit, () => CharacterBFD_UI.OnBFDTapExit -= OnTapExit);

    /// <summary>
    /// Returns the figure to its pool after the window has closed. The white colour is removed first, because the village often uses the
    /// same figure next.
    /// </summary>
    internal void ClearStage()
    {
        // The fade and the routines stop first, so that none of them changes the figure once it is
        // back in the pool. If the figure, the pool manager or the pool no longer exists, only the
        // references are dropped.
        _fade?.Kill();
        StopRoutines();
        if (_CharacterObject.Alive() && Scenes.The<PoolManager>() is { } pools
            && pools.Pools.GetValueOrDefault(CharactersManager.Instance!.GetCharacterDataByID(_ForestCharacter!.ID).PoolKey) is { } pool)
        {
            Looks!.SetFadeColor(0);
            pool.Despawn(_CharacterObject);
            _CharacterObject.SetParent(pool.GetPoolParent(), keepWorld: false);
        }
        (_CharacterObject, _ForestCharacter) = (null, null);
    }

    private void ShowTexts(ForestCharacter character)
    {
        NameText.Text = character.DisplayName;
        var home = AssetReferencesData.Instance?.IndexedAssetsById.GetValueOrDefault(character.CurrentBuildingID) as BuildingData;
        // Set in both directions, because the same window may show a neighbour without a known
        // building after one that has a house.
        HomeImage.Owner.Active = HomeText.Owner.Active = home != null;
        if (home == null) return;
        HomeImage.Sprite = home.BuyIcon;
        HomeText.Text = Localization.Get(home.BuildingName);
    }

    private void Salute() => Looks?.PlayAnimation(_SalutationAnimationKey, true);

    private IEnumerator<Wait> CancelRequestOnObject()
    {
        yield return Wait.Seconds(0.1f);
        // The figure may have left the stage during the wait, and not every figure needs to have a
        // request.
        _CharacterObject?.Get<CharacterTutorialRequest>()?.EnableRequestIcon(false);
    }

    private IEnumerator<Wait> DelayToSetSalutationAnimation()
    {
        yield return Wait.Seconds(0.2f);
        Salute();
    }
}
