/*
 * Lays out figures, clothes, trees, icons and buildings on a paged sheet, to compare them side by
 * side. Register makes the scene known; its Sheet builds the topics in OnCreated, each with row
 * names and a function that makes the thing for one row and one figure. Choose stores a topic and
 * goes to its first row, and Turn clears the sheet and fills up to four rows of fifteen columns
 * through that function. Where it returns null, the place stays empty. Whatever can only be set on
 * a started object waits in a Beginning.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow;

/// <summary>The developers' scene with all figures: a row for each mood, clip or piece of clothing, four rows a page.</summary>
public static class FigureGallery
{
    public const string Name = "Figures";
    private const string Building = "building-";
    private const int Rows = 4;
    private const int PerRow = 5; // of what needs the room of three
    private const float RowHeight = 1.14f;
    /// <summary>
    /// The outer columns stand at 7 * 0.57 = 3.99 from the middle, which leaves 0.37 for half a
    /// figure.
    /// </summary>
    private const float HalfWidth = 4.36f; // 15 figures
    private const float HalfHeight = 2.45f; // 4 rows, and the buttons

    /// <summary>
    /// The index is the column. The number 15 is also built into PerRow, HalfWidth, the middle
    /// column 7 in Turn and the division in Dressed, so a longer or shorter list means changing
    /// those too.
    /// </summary>
    private static readonly string[] _all =
    [
        "figure-avatar", "figure-squirrel", "figure-hedgehog", "figure-rabbit", "figure-bear", "figure-otter", "figure-deer",
        "figure-mouse", "figure-badger", "figure-raccoon", "figure-cat", "figure-fox", "figure-owl", "figure-dog", "figure-frog",
    ];

    /// <summary>
    /// ShowIcon takes the first one for the heads, so it has to stay in front.
    /// </summary>
    private static readonly string[] _icons = ["icon-figure-", "icon-likes-", "icon-fears-"];

    public static void Register() => Scenes.Register(Name, static () => [static () => new SceneObject("Camera")
    {
        Components = { new Camera { Background = Color.Hex("#9CC963") } },
    }, static () => new SceneObject("Sheet") { Components = { new Sheet() } }]);

    /// <summary>What one button shows.</summary>
    /// <param name="Show">Makes the thing for a row and a figure; the number counts the things of the page.</param>
    private sealed record Topic(string Name, IReadOnlyList<string> Rows, Func<string, string, int, SceneObject?> Show);

    private sealed class Sheet : Component
    {
        private readonly SceneObject _figures = new("Figures");
        private readonly SceneObject _names = Ui.Area("Names", RectLayout.Fill());
        private readonly IReadOnlyList<TableRow> _skins = [.. TableFile.Read("skin-colors")];
        private readonly IReadOnlyList<TableRow> _hairColors = [.. TableFile.Read("hair-colors")];
        private readonly IReadOnlyList<TableRow> _hairStyles = [.. TableFile.Read("hair-styles")];
        private readonly IReadOnlyList<TableRow> _eyes = [.. TableFile.Read("eyes")];
        private readonly AnimationMachine _tree = Resources.Load<AnimationMachine>("Animations/GreatTree")!;
        private readonly AnimationMachine _clips = Resources.Load<AnimationMachine>("Animations/Figure")!;
        private Topic _topic = null!; // chosen in OnCreated
        /// <summary>
        /// Index of the page's top row within the topic.
        /// </summary>
        private int _first;

        protected override void OnCreated()
        {
            var atlas = new AtlasSource(Path.Combine(GameContent.Folder, "art"));
            // The atlas lists parts as paths; the piece before the first slash is the drawing,
            // which Distinct keeps once however many parts it has.
            var pictures = atlas.List("", typeof(Picture)).Select(static p => p.Split('/')[0]).Distinct().ToList();
            var hats = Kind("clothes-head-");
            // Smoke is left out of the houses; each other building becomes one name for each of
            // its states.
            var houses = Kind(Building).Where(static b => b != "building-smoke").SelectMany(WithStates);
            Topic[] topics =
            [
                new("Moods", [.. Figure.Moods], static (mood, drawing, _) => Show(new Figure { Drawing = drawing }, f => f.Mood = mood)),
                new("Clips", [.. _clips.States.Select(static s => s.Name)],
                    static (clip, drawing, turn) => Show(new Figure { Drawing = drawing, Outfit = Dressed(turn) }, f => f.Play(clip))),
                new("Emotions", Enum.GetNames<CharacterEmotions>()[1..], static (emotion, drawing, _) =>
                    Show(new Figure { Drawing = drawing }, f => f.Owner.Children.Add(EmotionPicture.Compose(emotion)))),
                new("Tree", [.. _tree.States.Select(static s => s.Name)], ShowTree),
                new("Icons", _icons, ShowIcon),
                new("Avatar", [.. _skins.Select(static s => s.Text("id"))], (id, _, turn) =>
                    Newcomer(turn, _skins.First(s => s.Text("id") == id), Mood(turn), Turn(_hairStyles, turn), Turn(_eyes, turn))),
                new("Clothes", Kind("clothes-"), Wearing),
                new("Hair", Kind("hair-"), (hair, _, turn) => // under all hats
                    Newcomer(turn, _skins[0], "Neutral", hair, hats.ElementAtOrDefault(turn % _all.Length) ?? "eyes-round")),
                new("Eyes", Kind("eyes-"), (eyes, _, turn) => Newcomer(turn, _skins[0], Mood(turn % _all.Length), "hair-sprout", eyes)),
                new("Houses", [.. houses.Chunk(PerRow).Select(static row => string.Join(", ", row))], ShowHouse),
                new("Village", ["At home"], static (_, drawing, _) => ShowNeighbour(drawing)),
            ];
            Owner.Children.Add(_figures);
            var buttons = topics.Select(t => Ui.TextButton(t.Name, () => Choose(t), RectLayout.Center(136, 70), UiLook.Secondary))
                .Append(Ui.TextButton("Next", () => Turn(_first + Rows), RectLayout.Center(136, 70)));
            Owner.Children.Add(Ui.Canvas("Choice", 0, _names, Ui.Row(RectLayout.Row(0, 70), 7, buttons)));
            // Comes last because Turn needs _topic, and because the captions and figures then have
            // their parents.
            Choose(topics[0]);

            string[] Kind(string start) => [.. pictures.Where(p => p.StartsWith(start, StringComparison.Ordinal))];
        }

        /// <summary>
        /// Set each frame so that it follows the window's size. At 16:9 the width decides, with
        /// 4.36 * 9 / 16 = 2.4525; in a wider window the 2.45 keeps all rows in view.
        /// </summary>
        protected override void OnFrame() => Camera.Main?.LensSize = MathF.Max(HalfHeight, HalfWidth * Screen.Height / Screen.Width);

        private void Choose(Topic topic)
        {
            _topic = topic;
            Turn(0);
        }

        private void Turn(int first)
        {
            // Past the end it starts over: with 11 rows, "Next" goes from 0 to 4, to 8, and then,
            // as 12 is too far, back to 0.
            _first = first < _topic.Rows.Count ? first : 0;
            // Copied into a list first, so that destroying children can't upset the loop over
            // them.
            _figures.Children.ToList().ForEach(static f => f.Destroy());
            _names.Children.ToList().ForEach(static n => n.Destroy());
            for (var row = 0; row < Rows && _first + row < _topic.Rows.Count; row++)
            {
                var name = _topic.Rows[_first + row];
                // The step of 252 on the canvas goes with RowHeight in the scene; change both
                // together, or the captions drift away from their rows.
                var place = new RectLayout(new(0, 0.5f), new(0, 0.5f), new(0, 0.5f), new(12, 520 - row * 252), new(1400, 30));
                _names.Children.Add(Ui.Text(name, place, 20, align: TextAlign.Left));
                for (var column = 0; column < _all.Length; column++)
                {
                    // The count so far is the turn. A null adds nothing, so in topics with gaps it
                    // isn't row * 15 + column.
                    if (_topic.Show(name, _all[column], _figures.Children.Count) is not { } thing) continue;
                    // Added to the position that the thing already has, which keeps the lift of
                    // icons and trees. Column 0 lands at x = -3.99, column 7 at 0.
                    thing.Position += new Vector2((column - 7) * 0.57f, 1.42f - row * RowHeight);
                    _figures.Children.Add(thing);
                }
            }
        }

        /// <param name="begin">Once it is there, its parts are made and can be moved.</param>
        private static SceneObject Show(Figure figure, Action<Figure> begin) =>
            new(figure.Drawing) { Components = { figure, new Beginning(() => begin(figure)) } };

        private static SceneObject Wearing(string piece, string drawing, int turn) =>
            new(drawing) { Components = { new Figure { Drawing = drawing, Outfit = [piece] } } };

        /// <summary>In its own size and clothes, at its own pace.</summary>
        private static SceneObject? ShowNeighbour(string drawing)
        {
            // A drawing that no character in the database uses leaves its column empty.
            if (Animal(drawing) is not { } data) return null;
            var figure = new Figure { Drawing = drawing, Outfit = data.Outfit, Size = data.Size, Pace = data.Pace };
            return Show(figure, static f => f.Walking = true);
        }

        private static CharactersData? Animal(string drawing) =>
            Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters.FirstOrDefault(c => c.Figure == drawing);

        private static SceneObject ShowIcon(string kind, string drawing, int turn)
        {
            var isHead = kind == _icons[0];
            // Heads are named after the drawing, as "icon-figure-fox"; the other kinds take the
            // part of the character's ID after the first dot. Without a character, the name is
            // just the kind.
            var picture = Pictures.Find(isHead ? "icon-" + drawing : kind + Animal(drawing)?.ID.Split('.')[1]);
            var icon = new SceneObject(kind)
            {
                Position = new Vector2(0, 0.4f),
                Components = { new SpriteRenderer { Picture = picture } },
            };
            icon.Transform.Scale = new Vector2(isHead ? 0.42f : 1);
            return icon;
        }

        /// <summary>A top, something for the legs and something for the head, by turns.</summary>
        private static string[] Dressed(int turn) => [.. new[] { "clothes", "pants", "accessories" }.Select(table =>
        {
            var rows = TableFile.Read(table);
            // The second term shifts the choice from row to row. In a table of 5, turn 0 takes
            // entry 0 and turn 15, the same column one row down, takes (105 + 1) % 5 = 1; without
            // it that would be 0 again.
            return rows[(turn * 7 + turn / 15) % rows.Count].Text("drawing");
        })];

        /// <summary>A building once for each of its states, as "harvest-farm ripe".</summary>
        private static IEnumerable<string> WithStates(string drawing)
        {
            // Cuts off the drawing's name and the separator after it, so a part ending in
            // "state-ripe-2" becomes "state", "ripe" and "2".
            var groups = Pictures.Parts(drawing).Select(p => p.Name[(drawing.Length + 1)..].Split('-'));
            var states = groups.Where(static g => g[0] == "state").Select(static g => g[1]).Distinct().ToList();
            var name = drawing[Building.Length..];
            // A building without states still gets one entry, its bare name.
            return states.Count == 0 ? [name] : states.Select(s => name + " " + s);
        }

        private static SceneObject? ShowHouse(string row, string drawing, int turn)
        {
            var houses = row.Split(", ");
            // Only the columns 1, 4, 7, 10 and 13 hold a house, as numbers 0 to 4; each is the
            // middle of three. The last row may have fewer than five.
            if (Wide(drawing) is not { } column || column >= houses.Length) return null;
            var words = houses[column].Split(' ');
            // Undoes WithStates: "harvest-farm ripe" gives the drawing "building-harvest-farm" and
            // the state "ripe"; a lone name gives an empty state.
            var picture = new BuildingPicture { Drawing = Building + words[0], State = words.ElementAtOrDefault(1) ?? "" };
            var house = new SceneObject(words[0]) { Components = { picture } };
            house.Transform.Scale = new Vector2(0.62f);
            return house;
        }

        /// <summary>The column of what needs the room of three figures; null for the other two.</summary>
        private static int? Wide(string drawing) => Array.IndexOf(_all, drawing) is var i && i % 3 == 1 ? i / 3 : null;

        private SceneObject? ShowTree(string clip, string drawing, int turn)
        {
            if (Wide(drawing) is not { } column) return null;
            // Five trees show the same clip, with offsets of 0, 2.4, 4.8, 7.2 and 9.6.
            var animator = new Animator { Machine = _tree, Offset = column * 2.4f };
            var picture = new BuildingPicture { Drawing = "great-tree", Sign = "great-tree-sleep" };
            var tree = new SceneObject(clip)
            {
                Position = new Vector2(0, 0.06f),
                Components = { picture, animator, new Beginning(() => animator.Play(clip)) },
            };
            tree.Transform.Scale = new Vector2(0.3f);
            return tree;
        }

        /// <summary>
        /// Dresses the avatar in the given looks plus a fixed shirt and trousers. The hair colour
        /// changes with the turn, while the other tones come from the skin's row, where "blush" is
        /// read from the column "blushTone".
        /// </summary>
        private SceneObject Newcomer(int turn, TableRow skin, string mood, params string[] looks)
        {
            var tones = new Tones { ["hair"] = Color.Hex(_hairColors[turn % _hairColors.Count].Text("hairColor")) };
            foreach (var tone in (string[])["skin", "blush", "mouth", "tongue", "nose"]) tones[tone] = Color.Hex(skin.Text(tone + "Tone"));
            string[] outfit = [.. looks, "clothes-shirt-leaf", "clothes-pants-patch"];
            return Show(new Figure { Drawing = "figure-avatar", Tones = tones, Outfit = outfit }, f => f.Mood = mood);
        }

        private static string Mood(int turn) => Figure.Moods.ElementAt(turn % Figure.Moods.Count);

        /// <summary>
        /// Wraps around at the table's end, so any turn from 0 up has a drawing, provided the table
        /// isn't empty.
        /// </summary>
        private static string Turn(IReadOnlyList<TableRow> rows, int turn) => rows[turn % rows.Count].Text("drawing");
    }

    /// <summary>
    /// Carries an action from the building of an object to its start, since Show and ShowTree make
    /// the whole object in one expression.
    /// </summary>
    private sealed class Beginning(Action begin) : Component
    {
        protected override void OnStarted() => begin();
    }
}
