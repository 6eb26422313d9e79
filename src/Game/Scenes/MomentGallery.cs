/*
 * Shows the rows of the "moments" table in pages of eight, four in a line, each played by a
 * hedgehog with its name above. The sheet builds camera, pictures and buttons once; Turn then
 * replaces only the pictures and names. Shine changes the lights shared by the whole game, not
 * something of this scene alone.
 */
using Fernhallow.Narrative;
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow;

/// <summary>The developers' scene with all small moments, by day and by night, alone and with a neighbour.</summary>
public static class MomentGallery
{
    public const string Name = "Moments";
    private const int Columns = 4;
    private const int PerPage = 8;

    public static void Register() => Scenes.Register(Name, static () => [static () => new SceneObject("Sheet") { Components = { new Sheet() } }]);

    private sealed class Sheet : Component
    {
        private readonly Camera _camera = new() { LensSize = 2.45f };
        private readonly SceneObject _moments = new("Moments");
        private readonly SceneObject _names = Ui.Area("Names", RectLayout.Fill());
        private readonly IReadOnlyList<TableRow> _rows = TableFile.Read("moments");
        private int _first;

        protected override void OnCreated()
        {
            Owner.Children.Add(new SceneObject("Camera") { Components = { _camera } });
            Owner.Children.Add(_moments);
            Owner.Children.Add(Ui.Canvas("Choice", 0, _names, Ui.Row(RectLayout.Row(0, 70), 10,
                Ui.TextButton("Next", () => Turn(_first + PerPage), RectLayout.Center(176, 70)),
                Ui.TextButton("Tap", Tap, RectLayout.Center(176, 70), UiLook.Secondary),
                Ui.TextButton("Night", () => Shine("#6C7CC6", 1), RectLayout.Center(176, 70), UiLook.Secondary),
                Ui.TextButton("Day", () => Shine("#FFFFFF", 0), RectLayout.Center(176, 70), UiLook.Secondary))));
            Shine("#FFFFFF", 0);
            Turn(0);
        }

        /// <summary>
        /// The world's tint has to be set first, because the background is multiplied by it to
        /// darken along with the pictures. The lamps keep their white and change only in alpha, 0
        /// by day and 1 by night.
        /// </summary>
        private void Shine(string world, float lamps)
        {
            Lights.World.Tint = Color.Hex(world);
            _camera.Background = Color.Hex("#9CC963") * Lights.World.Tint;
            Glows.Lamps.Tint = Color.White with { A = lamps };
        }

        private void Tap() => _moments.GetBelow<MomentPicture>().ToList().ForEach(static m => m.Tap());

        private void Turn(int first)
        {
            // Past the last row it begins again: with 20 rows the pages start at 0, 8, 16 and then
            // 0.
            _first = first < _rows.Count ? first : 0;
            // ToList takes a copy, so destroying a child can't disturb the walk through the
            // children.
            _moments.Children.ToList().ForEach(static m => m.Destroy());
            _names.Children.ToList().ForEach(static n => n.Destroy());
            foreach (var (i, row) in _rows.Skip(_first).Take(PerPage).Index())
            {
                var (column, line, name) = (i % Columns, i / Columns, row.Text("name"));
                _names.Children.Add(Ui.Text(name, RectLayout.At(0, 1, 470, 30, 12 + column * 480, -8 - line * 500), 20, align: TextAlign.Left));
                _moments.Children.Add(new SceneObject(name)
                {
                    Position = new Vector2((column - 1.5f) * 2.15f, 0.35f - line * 2.1f),
                    Components = { new MomentPicture { Moment = name, Actor = new Figure { Drawing = "figure-hedgehog" } } },
                });
            }
        }
    }
}
