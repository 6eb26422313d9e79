/*
 * Draws tables of figures, icons, trees and houses to compare them by eye. Sheet builds a list of
 * topics, and each topic has row names and a function that makes the object for one row and one
 * drawing. Choose selects a topic, and Turn clears the page and fills it with up to four rows,
 * with one column per drawing. Changes that need a figure's parts are wrapped in Beginning, which
 * carries them out when the object starts.
 */
namespace Fernhallow;

/// <summary>
/// Developers' scene with all figures, dressed by the wardrobe's own code. Each row shows one mood, animation clip or piece of clothing. A
/// page has four rows.
/// </summary>
public static class FigureGallery
{
    public const string Name = "Figures";
    private const string Building = "building-";
    private const string Avatar = "figure-avatar";
    private const int Rows = 4;
    private const float RowHeight = 1.14f;
    /// <summary>
    /// Slightly more than half of RowWidth, which is 4.275, so the outer columns keep a small
    /// margin.
    /// </summary>
    private const float HalfWidth = 4.36f;
    private const float RowWidth = 8.55f;
    private const float HalfHeight = 2.45f; // high enough for 4 rows and the buttons

    /// <summary>
    /// Row names of the Village page. The position in this array is also the index of the idle
    /// animation that ShowNeighbour plays.
    /// </summary>
    private static readonly string[] _waits = ["Waits", "Waits longer", "Waits very long"];
    /// <summary>
    /// The order matters: ShowIcon treats the first entry as heads and builds their sprite names
    /// differently.
    /// </summary>
    private static readonly string[] _icons = ["icon-figure-", "icon-likes-", "icon-fears-"];

    public static void Register() => Scenes.Register(Name, static () => [static () => new SceneObject("Camera")
    {
        Components = { new Camera { Background = Ground.Green } },
    }, static () => new SceneObject("Sheet") { Components = { new Sheet() } }]);

    /// <summary>Content of the pages that one button opens.</summary>
    /// <param name="Show">Creates the object for a row and a figure, or returns null. The number is the object's index on the page.</param>
    /// <param name="Rows">Names of the rows on all pages.</param>
    private sealed record Topic(string Name, IReadOnlyList<string> Rows, Func<string, string, int, SceneObject?> Show);

    private sealed class Sheet : Component
    {
        /// <summary>Drawings of the player's figure and of all neighbours. Each has its own column.</summary>
        private readonly string[] _drawings =
            [Avatar, .. Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters.Select(static c => c.Figure)];

        /// <summary>
        /// Parent of the objects in the world, while _names holds the labels on the canvas. Turn
        /// empties both together.
        /// </summary>
        private readonly SceneObject _figures = new("Figures");
        private readonly SceneObject _names = Ui.Container("Names", RectLayout.Fill());
        private readonly IReadOnlyList<AvatarSkinColorData> _skins = LookCatalogue.All<AvatarSkinColorData>();
        private readonly IReadOnlyList<AvatarHairColorData> _hairColors = LookCatalogue.All<AvatarHairColorData>();
        private readonly IReadOnlyList<AvatarHairStyleData> _hairStyles = LookCatalogue.All<AvatarHairStyleData>();
        /// <summary>
        /// A lookup returns an empty sequence for a category without clothes, so OnCreated needs no
        /// check for missing ones.
        /// </summary>
        private readonly ILookup<ClothesCategoryType, StoreClotheItemData> _pieces = Resources.Load<ClothesInventoryDatabase>(
            ClothesInventoryDatabase.Path)!.AvailableClothes.ToLookup(static p => p.ClothesCategory);
        private readonly AnimationMachine _tree = Resources.Load<AnimationMachine>("Animations/GreatTree")!;
        private readonly AnimationMachine _clips = Resources.Load<AnimationMachine>("Animations/Figure")!;
        private Topic _topic = null!; // set in OnCreated
        /// <summary>
        /// Index of the topic's row that is at the top of the page.
        /// </summary>
        private int _first;

        protected override void OnCreated()
        {
            var atlas = new AtlasSource(Path.Combine(GameContent.Folder, "art"));
            // Takes the part before the first slash, so that several sprites of one drawing yield
            // its name once.
            var pictures = atlas.List("", typeof(Sprite)).Select(static p => p.Split('/')[0]).Distinct().ToList();
            var hats = _pieces[ClothesCategoryType.Head_Accesory1].ToList();
            var eyes = _pieces[ClothesCategoryType.Eyes1].ToList();
            // Eyes are left out here because they have a topic of their own.
            var clothes = _pieces.Where(static k => k.Key != ClothesCategoryType.Eyes1).SelectMany(static k => k).ToList();
            var houses = Kind(Building).Where(static b => b != "building-smoke").SelectMany(WithStates);
            // A row's name is both its label and the key by which the function finds the mood,
            // clip or piece again, so it has to match exactly. The row length for houses is a
            // third of the number of drawings, which equals the number of columns that Wide hands
            // out. With 12 drawings, that makes 4 houses per row.
            Topic[] topics =
            [
                new("Moods", [.. Figure.Moods], (mood, drawing, _) => Show(drawing, f => f.Mood = mood)),
                new("Clips", [.. _clips.States.Select(static s => s.Name)],
                    (clip, drawing, index) => Show(drawing, f => f.Play(clip), Clothes(index))),
                new("Emotions", Enum.GetNames<CharacterEmotions>()[1..], (emotion, drawing, _) =>
                    Show(drawing, f => f.Owner.Children.Add(EmotionBubble.Compose(emotion)))),
                new("Tree", [.. _tree.States.Select(static s => s.Name)], ShowTree),
                new("Icons", _icons, ShowIcon),
                new("Avatar", [.. _skins.Select(static s => s.ID)], (skin, _, index) =>
                    Newcomer(index, Mood(index), _skins.First(s => s.ID == skin), Turn(_hairStyles, index), Turn(eyes, index))),
                new("Clothes", [.. clothes.Select(static c => c.ClothesID)], (id, drawing, _) =>
                    Show(drawing, static _ => { }, clothes.First(c => c.ClothesID == id))),
                new("Hair", [.. _hairStyles.Select(static s => s.ID)], (id, _, index) => // each figure in the row wears another hat
                    Newcomer(index, static _ => { }, _skins[0], _hairStyles.First(s => s.ID == id), Turn(hats, index % _drawings.Length))),
                new("Eyes", [.. eyes.Select(static e => e.ClothesID)], (id, _, index) =>
                    Newcomer(index, Mood(index % _drawings.Length), _skins[0], _hairStyles[0], eyes.First(e => e.ClothesID == id))),
                new("Houses", [.. houses.Chunk(_drawings.Length / 3).Select(static row => string.Join(", ", row))], ShowHouse),
                new("Village", ["On its way", .. _waits], ShowNeighbour),
            ];
            Owner.Children.Add(_figures);
            var buttons = topics.Select(t => Ui.TextButton(t.Name, () => Choose(t), RectLayout.Center(136, 70), ButtonStyle.Secondary))
                .Append(Ui.TextButton("Next", () => Turn(_first + Rows), RectLayout.Center(136, 70)));
            Owner.Children.Add(Ui.Canvas("Choice", 0, _names, Ui.Row(RectLayout.Row(0, 70), 7, buttons)));
            // Comes last, because Turn needs the topic and fills the containers that were added
            // above.
            Choose(topics[0]);

            string[] Kind(string start) => [.. pictures.Where(p => p.StartsWith(start, StringComparison.Ordinal))];
        }

        /// <summary>
        /// Runs in each frame, so the view follows a change of the window's size. At 1600 by 1200,
        /// the width decides: 4.36 * 0.75 = 3.27. On a very wide screen, HalfHeight is the lower
        /// limit, and all rows stay visible.
        /// </summary>
        protected override void OnFrame() =>
        Camera.Main?.OrthographicSize = MathF.Max(HalfHeight, HalfWidth * Screen.Height / Screen.Width);

        private void Choose(Topic topic)
        {
            _topic = topic;
            Turn(0);
        }

        /// <summary>
        /// An index past the last row leads back to the first page. With 6 rows, "Next" goes from 0
        /// to 4, and then 8 becomes 0. The second page has just 2 rows, which is why the loop below
        /// also checks the row count.
        /// </summary>
        private void Turn(int first)
        {
            _first = first < _topic.Rows.Count ? first : 0;
            // Goes through a copy, so that destroying a child can't disturb the loop over the
            // list.
            _figures.Children.ToList().ForEach(static f => f.Destroy());
            _names.Children.ToList().ForEach(static n => n.Destroy());
            for (var row = 0; row < Rows && _first + row < _topic.Rows.Count; row++)
            {
                var name = _topic.Rows[_first + row];
                var place = new RectLayout(new(0, 0.5f), new(0, 0.5f), new(0, 0.5f), new(12, 520 - row * 252), new(1400, 30));
                _names.Children.Add(Ui.Text(name, place, 20, align: TextAlign.Left));
                for (var column = 0; column < _drawings.Length; column++)
                {
                    // A null result leaves the column empty and uses up no index.
                    if (_topic.Show(name, _drawings[column], _figures.Children.Count) is not { } thing) continue;
                    // Added to the position rather than assigned, because icons and trees bring a
                    // small offset of their own. With 9 drawings, the columns lie 0.95 apart, from
                    // -3.8 to 3.8. The rows lie at 1.42, 0.28, -0.86 and -2.
                    thing.Position += new Vector2(((column + 0.5f) / _drawings.Length - 0.5f) * RowWidth, 1.42f - row * RowHeight);
                    _figures.Children.Add(thing);
                }
            }
        }

        /// <summary>Returns a figure that wears these clothes in addition to its usual ones.</summary>
        /// <param name="begin">Called when the parts of the figure exist and can be changed.</param>
        private SceneObject Show(string drawing, Action<Figure> begin, params StoreClotheItemData[] pieces) => Animal(drawing) is { } data
            ? Neighbour(VisitorTemplate.FigureOf(data), begin, pieces)
            : Newcomer(0, begin, _skins[0], _hairStyles[0], pieces);

        /// <summary>
        /// Adds the clothes controller beside the figure, because Dressed looks for both on the
        /// same object.
        /// </summary>
        private static SceneObject Neighbour(Figure figure, Action<Figure> begin, params StoreClotheItemData[] pieces) =>
            Dressed(new SceneObject(figure.Drawing) { Components = { figure, new CharacterClothesController() } }, begin, pieces);

        /// <summary>
        /// Builds the player's figure with the given skin and hair style. The index selects the
        /// hair colour and starts again from the first when the colours run out.
        /// </summary>
        private SceneObject Newcomer(int index, Action<Figure> begin, AvatarSkinColorData skin, AvatarHairStyleData hair,
            params StoreClotheItemData[] pieces)
        {
            var body = AvatarTemplate.Body();
            return Dressed(body, f =>
            {
                // The look is set before the caller's action, so the action finds the figure with
                // its final skin and hair.
                body.Get<AvatarController>()!.SetupAvatarLook(hair, Turn(_hairColors, index), skin);
                begin(f);
            }, pieces);
        }

        /// <summary>
        /// Delays the work until the object starts. Clothes come first and the action second, so a
        /// mood or clip is applied to a figure that is already dressed.
        /// </summary>
        private static SceneObject Dressed(SceneObject body, Action<Figure> begin, StoreClotheItemData[] pieces) =>
            body.With(new Beginning(() =>
            {
                // Called with an empty list too, when a row asks for no extra pieces.
                body.Get<CharacterClothesController>()!.SetupClothes(
                    [.. pieces.Select(static p => new CharacterClothesData(p.ClothesID, p.ClothesCategory.ToString()))]);
                begin(body.Get<Figure>()!);
            }));

        /// <summary>Returns a neighbour with its own size, clothes, speed and idle animations, or null for the player's figure.</summary>
        private static SceneObject? ShowNeighbour(string moment, string drawing, int index)
        {
            if (Animal(drawing) is not { } data) return null;
            // "On its way" isn't in _waits, so habit is -1 and the walking animation is used. The
            // other rows give 0, 1 and 2. A neighbour with two idle animations shows the first one
            // again for 2, but it needs at least one.
            var (plays, habit) = (data.Animations, Array.IndexOf(_waits, moment));
            var clip = habit < 0 ? plays.WalkingAnimation : Turn(plays.IdleAnimations, habit);
            return Neighbour(VisitorTemplate.FigureOf(data, data.Size, data.Pace), f => f.Play(clip.AnimationKey));
        }

        private static CharactersData? Animal(string drawing) =>
            Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters.FirstOrDefault(c => c.Figure == drawing);

        private static SceneObject ShowIcon(string kind, string drawing, int index)
        {
            var isHead = kind == _icons[0];
            // A head is named after the drawing, while the other icons use the second part of the
            // character's ID: "x.fox" gives "icon-likes-fox". An ID without a dot would throw. The
            // player's figure has no character data, so its name ends after the prefix.
            var picture = Sprites.Find(isHead ? "icon-" + drawing : kind + Animal(drawing)?.ID.Split('.')[1]);
            var icon = new SceneObject(kind)
            {
                Position = new Vector2(0, 0.4f),
                Components = { new SpriteRenderer { Sprite = picture } },
            };
            icon.Transform.Scale = new Vector2(isHead ? 0.42f : 1);
            return icon;
        }

        /// <summary>Returns one piece of clothing of each kind, such as a top and a hat. The index selects the pieces.</summary>
        private StoreClotheItemData[] Clothes(int index) =>
            [.. _pieces.Where(static k => k.Key != ClothesCategoryType.Eyes1)
                .Select(k => Turn([.. k], index * 7 + index / _drawings.Length))];

        /// <summary>
        /// Name of a building with each of its states, such as "harvest-farm ripe". A building without states is returned once.
        /// </summary>
        private static IEnumerable<string> WithStates(string drawing)
        {
            // Cuts off the drawing's name and the separator, then splits the rest:
            // "building-tea-state-ripe" becomes "state" and "ripe". Part names must therefore
            // begin with the drawing's name and one more character.
            var groups = Sprites.Parts(drawing).Select(p => p.Name[(drawing.Length + 1)..].Split('-'));
            // Several parts can belong to one state, so duplicates are removed. Just the word
            // after "state" is kept, which means that a state's name can't contain a hyphen.
            var states = groups.Where(static g => g[0] == "state").Select(static g => g[1]).Distinct().ToList();
            var name = drawing[Building.Length..];
            return states.Count == 0 ? [name] : states.Select(s => name + " " + s);
        }

        private SceneObject? ShowHouse(string row, string drawing, int index)
        {
            // Undoes the join from OnCreated, so the separator must be the same in both places.
            var houses = row.Split(", ");
            // The last row can hold fewer houses than there are columns.
            if (Wide(drawing) is not { } column || column >= houses.Length) return null;
            var words = houses[column].Split(' ');
            // "harvest-farm ripe" gives the drawing "building-harvest-farm" and the state "ripe".
            // A name without a state gives an empty one.
            var picture = new BuildingView { Drawing = Building + words[0], State = words.ElementAtOrDefault(1) ?? "" };
            var house = new SceneObject(words[0]) { Components = { picture } };
            house.Transform.Scale = new Vector2(0.62f);
            return house;
        }

        /// <summary>
        /// Returns the column for an object as wide as three figures, or null. The gallery calls this method once per figure, and only
        /// every third call gets a column.
        /// </summary>
        private int? Wide(string drawing) =>
            Array.IndexOf(_drawings, drawing) is var i && i % 3 == 1 && i + 1 < _drawings.Length ? i / 3 : null;

        private SceneObject? ShowTree(string clip, string drawing, int index)
        {
            if (Wide(drawing) is not { } column) return null;
            // The columns get the offsets 0, 2.4, 4.8 and so on, so the trees in a row differ
            // although they play the same clip.
            var animator = new Animator { Machine = _tree, Offset = column * 2.4f };
            var picture = new BuildingView { Drawing = "great-tree", Sign = "great-tree-sleep" };
            var tree = new SceneObject(clip)
            {
                Position = new Vector2(0, 0.06f),
                Components = { picture, animator, new Beginning(() => animator.Play(clip)) },
            };
            tree.Transform.Scale = new Vector2(0.3f);
            return tree;
        }

        /// <summary>
        /// Returns an action instead of setting the mood, because the figure doesn't exist yet when
        /// the row is described.
        /// </summary>
        private static Action<Figure> Mood(int index) => f => f.Mood = Figure.Moods.ElementAt(index % Figure.Moods.Count);

        /// <summary>
        /// Starts again from the beginning after the last entry: index 7 in a list of 3 gives entry
        /// 1. The list must not be empty and the index must not be negative, or this throws.
        /// </summary>
        private static T Turn<T>(IReadOnlyList<T> all, int index) => all[index % all.Count];
    }

    /// <summary>
    /// Runs an action when its object starts, which lets the code above describe work on parts that
    /// don't exist yet.
    /// </summary>
    private sealed class Beginning(Action begin) : Component
    {
        protected override void OnStarted() => begin();
    }
}
