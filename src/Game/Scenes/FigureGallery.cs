using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow;

/// <summary>The developers' scene with all figures: a row for each mood, clip or piece of clothing, four rows a page.</summary>
public static class FigureGallery
{
    public const string Name = "Figures";
    private const int Rows = 4;

    private static readonly string[] _emotions = ["Joy", "Star", "Sad ", "Impact", "Flowers"]; // without its space, "Sad" is a mood

    private static readonly string[] _icons = ["icon-figure-", "icon-likes-", "icon-fears-"];

    private static readonly string[] _all =
    [
        "figure-avatar", "figure-squirrel", "figure-hedgehog", "figure-rabbit", "figure-bear", "figure-otter", "figure-deer",
        "figure-mouse", "figure-badger", "figure-raccoon", "figure-cat", "figure-fox", "figure-owl", "figure-dog", "figure-frog",
    ];

    public static void Register() => Scenes.Register(Name, static () => [static () => new SceneObject("Camera")
    {
        Position = new Vector2(0, 0),
        Components = { new Camera { LensSize = 2.45f, Background = Color.Hex("#9CC963") } },
    }, static () => new SceneObject("Sheet") { Components = { new Sheet() } }]);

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
        private IReadOnlyList<string> _rows = [];
        private int _first;

        protected override void OnCreated()
        {
            var atlas = new AtlasSource(Path.Combine(GameContent.Folder, "art"));
            var pictures = atlas.List("", typeof(Picture)).Select(static p => p.Split('/')[0]).Distinct().ToList();
            (string Name, IEnumerable<string> Rows)[] sheets =
            [
                ("Moods", Figure.Moods),
                ("Clips", _clips.States.Select(static s => s.Name)),
                ("Emotions", _emotions),
                ("Tree", _tree.States.Select(static s => s.Name)),
                ("Icons", _icons),
                ("Avatar", _skins.Select(static s => s.Text("id"))),
                ("Clothes", pictures.Where(static p => p.StartsWith("clothes-", StringComparison.Ordinal))),
                ("Hair", pictures.Where(static p => p.StartsWith("hair-", StringComparison.Ordinal))),
                ("Eyes", pictures.Where(static p => p.StartsWith("eyes-", StringComparison.Ordinal))),
            ];
            Owner.Children.Add(_figures);
            var buttons = sheets.Select(s => Ui.TextButton(s.Name, () => Choose([.. s.Rows]), RectLayout.Center(176, 70), UiLook.Secondary))
                .Append(Ui.TextButton("Next", () => Turn(_first + Rows), RectLayout.Center(176, 70)));
            Owner.Children.Add(Ui.Canvas("Choice", 0, _names, Ui.Row(RectLayout.Row(0, 70), 10, buttons)));
            Choose([.. Figure.Moods]);
        }

        private void Choose(IReadOnlyList<string> rows)
        {
            _rows = rows;
            Turn(0);
        }

        private void Turn(int first)
        {
            _first = first < _rows.Count ? first : 0;
            _figures.Children.ToList().ForEach(static f => f.Destroy());
            _names.Children.ToList().ForEach(static n => n.Destroy());
            for (var row = 0; row < Rows && _first + row < _rows.Count; row++)
            {
                var name = _rows[_first + row];
                _names.Children.Add(Ui.Text(name, RectLayout.At(0, 1, 700, 30, 12, -8 - row * 252), 20, align: TextAlign.Left));
                for (var column = 0; column < _all.Length; column++)
                {
                    Show(_all[column], name, new Vector2((column - 7) * 0.57f, 1.42f - row * 1.14f));
                }
            }
        }

        private void Show(string drawing, string what, Vector2 at)
        {
            if (_tree.Find(what) != null)
            {
                if (Array.IndexOf(_all, drawing) % 3 == 1) ShowTree(what, at);
                return;
            }
            if (_icons.Contains(what))
            {
                var animals = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters;
                var animal = animals.FirstOrDefault(c => c.Figure == drawing);
                var icon = what == _icons[0] ? "icon-" + drawing : what + animal?.ID.Split('.')[1];
                var sprite = new SpriteRenderer { Picture = Pictures.Find(icon) };
                _figures.Children.Add(new SceneObject(icon) { Position = at + new Vector2(0, 0.4f), Components = { sprite } });
                sprite.Owner.Transform.Scale = new Vector2(what == _icons[0] ? 0.42f : 1);
                return;
            }
            var figure = _skins.FirstOrDefault(s => s.Text("id") == what) is { } skin ? Newcomer(skin, _figures.Children.Count)
                : new Figure { Drawing = drawing, Outfit = _clips.Find(what) != null ? Dressed(_figures.Children.Count) : [] };
            _figures.Children.Add(new SceneObject(drawing) { Position = at, Components = { figure } });
            if (_skins.Any(s => s.Text("id") == what))
            {
                figure.Mood = Figure.Moods.ElementAt(_figures.Children.Count % Figure.Moods.Count);
            }
            else if (_emotions.Contains(what)) figure.Owner.Children.Add(EmotionPicture.Compose(what.Trim()));
            else if (what.Contains('-')) figure.Wear(what);
            else if (Figure.Moods.Contains(what)) figure.Mood = what;
            else figure.Play(what);
        }

        /// <summary>A top, something for the legs and something for the head, by turns.</summary>
        private static string[] Dressed(int turn) => [.. new[] { "clothes", "pants", "accessories" }.Select(table =>
        {
            var rows = TableFile.Read(table);
            return rows[(turn * 7 + turn / 15) % rows.Count].Text("drawing");
        })];

        private void ShowTree(string clip, Vector2 at)
        {
            var animator = new Animator { Machine = _tree, Offset = _figures.Children.Count * 0.8f };
            var picture = new BuildingPicture { Drawing = "great-tree", Sign = "great-tree-sleep" };
            var tree = new SceneObject(clip) { Position = at + new Vector2(0, 0.1f), Components = { picture, animator } };
            tree.Transform.Scale = new Vector2(0.4f);
            _figures.Children.Add(tree);
            animator.Play(clip);
        }

        /// <summary>The avatar with one skin, and with what else there is by turns.</summary>
        private Figure Newcomer(TableRow skin, int turn)
        {
            var tones = new Tones { ["hair"] = Color.Hex(_hairColors[turn % _hairColors.Count].Text("hairColor")) };
            foreach (var tone in (string[])["skin", "blush", "mouth", "tongue", "nose"]) tones[tone] = Color.Hex(skin.Text(tone + "Tone"));
            var (hair, eyes) = (_hairStyles[turn % _hairStyles.Count].Text("drawing"), _eyes[turn % _eyes.Count].Text("drawing"));
            string[] outfit = [hair, eyes, "clothes-shirt-leaf", "clothes-pants-patch"];
            return new Figure { Drawing = "figure-avatar", Tones = tones, Outfit = outfit };
        }
    }
}
