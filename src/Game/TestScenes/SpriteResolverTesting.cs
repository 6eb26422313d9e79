/*
 * Lists the store's shirts as buttons beside a picture of a dummy that wears the chosen one. The
 * dummy isn't part of the page's tree: OnCreated builds it as a scene object of its own, whose
 * camera draws into the texture that the page's image shows. A press calls ResolveClothe, which
 * switches the body and both arms to the same label in the library that OnCreated filled.
 */
namespace Fernhallow;

/// <summary>Test page that puts shirts on a body and two arms, to check that each shirt has a sprite for all three.</summary>
public sealed class SpriteResolverTesting : Component
{
    /// <summary>
    /// Paired with _parts by position, so a new category needs a new part, too: Zip drops whatever
    /// has no partner.
    /// </summary>
    private static readonly string[] _categories =
        [nameof(ClothesCategoryType.Body_Clothes2), nameof(ClothesCategoryType.L_Arm_Clothes1), nameof(ClothesCategoryType.R_Arm_Clothes1)];

    private readonly SpriteSelector[] _parts = [new(), new(), new()];
    private SceneObject? _dummy;

    /// <summary>
    /// Its Texture must be a RenderTexture before OnCreated runs, which casts it and makes it the
    /// camera's target.
    /// </summary>
    public required RenderTextureImage Preview { get; init; }

    internal static SceneObject Compose()
    {
        var previewImage = new RenderTextureImage { Texture = new RenderTexture(), TakesTouches = false };
        var test = new SpriteResolverTesting { Preview = previewImage };
        return Ui.Container(nameof(SpriteResolverTesting), RectLayout.Fill(),
            DevUi.OperationButtons(RectLayout.Fill(right: 520), Shirts()
            .Select(s => (s.LabelKey, (Action)(() => test.ResolveClothe(s.LabelKey))))),
            new SceneObject("Film") { Rect = RectLayout.At(1, 1, 500, 500), Components = { previewImage } }).With(test);
    }

    public void ResolveClothe(string clotheID)
    {
        foreach (var (part, category) in _parts.Zip(_categories)) part.Choose(category, clotheID);
    }

    protected override void OnCreated()
    {
        var library = new SpriteLibrary();
        foreach (var shirt in Shirts())
        {
            foreach (var category in _categories)
            {
                // A category in which the shirt has no picture gets no entry under its label.
                if (shirt.SpriteLibrary.Find(category, shirt.LabelKey) is { } picture) library.Add(category, shirt.LabelKey, picture);
            }
        }
        _dummy = new SceneObject("Dummy") { Components = { new IsolatedRendering() } };
        foreach (var part in _parts)
        {
            part.Library = library;
            _dummy.Children.Add(new SceneObject("Sprite") { Components = { new SpriteRenderer { Lit = false }, part } });
        }
        _dummy.Children.Add(new SceneObject("Camera")
        {
            Position = new Vector2(0, 0.14f),
            Components = { new Camera { OrthographicSize = 0.2f, Target = (RenderTexture)Preview.Texture!, Subject = _dummy } },
        });
        Scenes.Add(_dummy);
        ResolveClothe(Shirts().First().LabelKey);
    }

    /// <summary>
    /// The dummy was added to the scene directly and not to the page, so it has to be destroyed
    /// here.
    /// </summary>
    protected override void OnDestroyed() => _dummy?.Destroy();

    private static IEnumerable<StoreShirtItemData> Shirts() =>
        Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!.AvailableClothes.OfType<StoreShirtItemData>();
}
