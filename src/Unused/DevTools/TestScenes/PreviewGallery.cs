/*
 * Builds a scene with two figures and a panel of dropdowns that change them. Stage creates the
 * previews, collects the ids that can be chosen, and makes one row for each choice. Row connects a
 * filter field and a dropdown to an action that receives the chosen id. The first eight rows act
 * on the avatar, the others on the neighbour.
 */
namespace Fernhallow;

/// <summary>
/// Developers' scene in which authors dress the avatar, and let a neighbour work at any building. Each list has a field that filters its
/// entries.
/// </summary>
public static class PreviewGallery
{
    public const string Name = "Previews";

    private const float RowHeight = 64;

    public static void Register() => Scenes.Register(Name, static () =>
    [
        static () => new SceneObject("Pools") { Components = { new PoolManager { m_PoolsPrefabs = [.. MainPools.All] } } },
        static () => new SceneObject("Camera")
        {
            Position = new Vector2(0.6f, 0.5f),
            Components = { new Camera { OrthographicSize = 1.5f, Background = Ground.Green } },
        },
        Stage,
    ]);

    private static SceneObject Stage()
    {
        var figure = AvatarTemplate.Compose();
        var avatar = new AvatarCharacterPreview { avatarCharacterGO = figure };
        var neighbour = new CharacterBuildingPreview();
        // The clips offered are the states of the figure's animation machine. The resource must
        // exist, because a null result fails here.
        var clips = Resources.Load<AnimationMachine>("Animations/Figure")!.States.Select(static s => s.Name).ToArray();
        var buildings = AssetReferencesManager.Instance.GetBuildingsData().Select(static b => b.ID).ToArray();
        // The databases are read before the preview joins the scene, so they have to be available
        // right after construction.
        var everybody = neighbour.charactersDatabase.Characters.Select(static c => c.ID).ToArray();
        // Clothes for the avatar alone are left out, because this list dresses the neighbour.
        var clothes = neighbour.clothesInventoryDatabase.AvailableClothes
            .Where(static c => c.Availabilty != ClothesAvailabilty.OnlyAvatar).Select(static c => c.ClothesID).ToArray();
        SceneObject[] rows =
        [
            Row("Hair", Ids<AvatarHairStyleData>(), id => avatar.LoadLook(id, "", "")),
            Row("Hair colour", Ids<AvatarHairColorData>(), id => avatar.LoadLook("", id, "")),
            Row("Skin", Ids<AvatarSkinColorData>(), id => avatar.LoadLook("", "", id)),
            Piece("Top", ClothesCategoryType.Body_Clothes2),
            Piece("Trousers", ClothesCategoryType.Pants_Clothes1),
            Piece("Eyes", ClothesCategoryType.Eyes1),
            Piece("Head", ClothesCategoryType.Head_Accesory1),
            Row("Clip", clips, avatar.PlayAnimation),
            Row("Neighbour", everybody, neighbour.LoadCharacter),
            Row("Clothes", clothes, neighbour.LoadClothing),
            Row("Clip", clips, neighbour.PlayAnimation),
            Row("Building", buildings, neighbour.LoadBuilding),
            Row("Spot", ["0", "1", "2", "3"], spot => neighbour.SelectCharacterSpot(int.Parse(spot, NumberText.Culture))),
        ];
        // Each row is 56 high in a step of 64, which leaves a gap of 8. The first has the offset
        // -20, and the last of the 13 has -788.
        foreach (var (i, row) in rows.Index()) row.Rect = RectLayout.Row(1, RowHeight - 8, -20 - i * RowHeight, 16, 16);
        return new SceneObject("Stage")
        {
            Children =
            {
                new SceneObject("Avatar")
                {
                    Position = new Vector2(-1.2f, 0),
                    Components = { avatar },
                    Children = { new SceneObject("ParentAvatar") { Children = { figure } } },
                },
                new SceneObject("Neighbour")
                {
                    Position = new Vector2(0.6f, 0),
                    Components = { neighbour },
                    Children = { new SceneObject("ParentBuilding"), new SceneObject("ParentCharacter") },
                },
                Ui.Canvas("Choice", 0, Ui.Inset(RectLayout.Column(1, 640, -20, 20, 20), rows)),
            },
        };

        // The same category selects the entries and is passed on when one is chosen, so the two
        // can't differ.
        SceneObject Piece(string name, ClothesCategoryType category) => Row(name,
            [.. avatar.clothesInventoryDatabase.GetAllClothesByType(category).Select(static c => c.ClothesID)],
            id => avatar.LoadClothing(id, category));
    }

    private static string[] Ids<T>() where T : AvatarLookData => [.. LookCatalogue.All<T>().Select(static l => l.ID)];

    private static SceneObject Row(string name, IReadOnlyList<string> all, Action<string> chosen)
    {
        // Holds the entries that the dropdown offers at present. Choose must look up indices here
        // and not in all, because the filter shifts them.
        IReadOnlyList<string> shown = all;
        var list = Ui.Dropdown(["–", .. all], 0, Choose, RectLayout.Fill(left: 300));
        var field = Ui.Field("…", static _ => { }, RectLayout.Column(0, 130, 160));
        field.Part<InputField>().Changed += Filter;
        return Ui.Container(name, default, Ui.Text(name, RectLayout.Column(0, 150), 22, align: TextAlign.Left), field, list);

        void Choose(int index)
        {
            // Entry 0 is the dash and chooses nothing, so the ids start at 1. If a filter leaves
            // only the third id, index 1 gives shown[0], which is that id.
            if (index > 0) chosen(shown[index - 1]);
        }

        void Filter(string letters)
        {
            // An empty filter matches each entry and restores the full list. Without a match only
            // the dash remains.
            shown = [.. all.Where(o => o.Contains(letters, StringComparison.OrdinalIgnoreCase))];
            list.Part<Dropdown>().Options = ["–", .. shown];
        }
    }
}
