/*
 * Runs a browser for animated moments, in which a Sheet component builds its own camera, world
 * objects and canvas. Turn lays out one page of table rows, with the figures in the world under
 * _moments and their captions on the canvas under _names. Show puts a single composed page under
 * _names instead. Both call Clear first, so only one page exists at a time. Shine changes shared
 * light tints, which stay as they are when the page changes.
 */
namespace Fernhallow;

/// <summary>
/// Developers' scene with all small moments by day and by night, the night sky, the films of the cinema and other scenery.
/// </summary>
public static class MomentGallery
{
    public const string Name = "Moments";
    private const int Columns = 4;
    /// <summary>
    /// Two lines of four, matching Columns. Turn computes positions for any number of lines, but
    /// the spacing is made for two.
    /// </summary>
    private const int PerPage = 8;
    private const string Stars = "stars-";
    /// <summary>
    /// Begins with the Stars prefix too, so a search for Stars also returns the marks; Sky depends
    /// on this.
    /// </summary>
    private const string Marks = "stars-mark-";

    /// <summary>
    /// These names are passed to PlayClipOnEnable, so they must match the clips of the door, as
    /// those below must match the balloon's.
    /// </summary>
    private static readonly string[] _door = ["Closed", "Asked", "Right", "Wrong"];
    private static readonly string[] _balloon = ["Waits", "Rises", "Sinks", "Drops", "Rains"];
    private static readonly string[] _games = ["sister-bottlebay", "sister-moonloaf", "sister-teakettle"];

    public static void Register() =>
        Scenes.Register(Name, static () => [static () => new SceneObject("Sheet") { Components = { new Sheet() } }]);

    private sealed class Sheet : Component
    {
        private readonly Camera _camera = new();
        private readonly SceneObject _moments = new("Moments");
        private readonly SceneObject _names = Ui.Container("Names", RectLayout.Fill());
        private readonly IReadOnlyList<TableRow> _rows = TableFile.Read("moments");
        private int _first;
        private int _film;

        protected override void OnCreated()
        {
            Owner.Children.Add(new SceneObject("Camera") { Components = { _camera } });
            Owner.Children.Add(_moments);
            Owner.Children.Add(Ui.Canvas("Choice", 0, _names, Ui.Row(RectLayout.Row(0, 70), 10,
                Button("Moments", () => Turn(0)), Button("Next", () => Turn(_first + PerPage)), Button("Tap", Tap),
                Button("Night", () => Shine(HourDayType.Night, 1)), Button("Day", () => Shine(HourDayType.Day, 0)),
                Button("Sky", () => Show(Sky())), Button("Film", NextFilm),
                Button("Doors", () => Show(Doors())), Button("Games", () => Show(Games())))));
            Shine(HourDayType.Day, 0);
            Turn(0);
        }

        /// <summary>
        /// Set on each frame so that it follows a resized window. A narrower screen gets a larger
        /// size: 1920 by 1080 gives about 2.64, while 2400 by 1080 gives 2.115 and is raised to
        /// 2.45.
        /// </summary>
        protected override void OnFrame() => _camera.OrthographicSize = MathF.Max(2.45f, 4.7f * Screen.Height / Screen.Width);

        private static SceneObject Button(string name, Action act) =>
            Ui.TextButton(name, act, RectLayout.Center(150, 70), ButtonStyle.Secondary);

        /// <summary>Replaces the moments with another page.</summary>
        private void Show(SceneObject page)
        {
            Clear();
            _names.Children.Add(page);
        }

        private void Clear()
        {
            // Walks a copy, so objects that leave Children while being destroyed cannot disturb
            // the loop.
            _moments.Children.ToList().ForEach(static m => m.Destroy());
            _names.Children.ToList().ForEach(static n => n.Destroy());
        }

        /// <summary>
        /// Shows the current film, then advances; the remainder starts again after the last one. At
        /// least one film is needed, or the division throws.
        /// </summary>
        private void NextFilm() => Show(CinemaScenery.Compose(CinemaScenery.Films[_film++ % CinemaScenery.Films.Count]));

        private static SceneObject Sky()
        {
            var atlas = new AtlasSource(Path.Combine(GameContent.Folder, "art"));
            string[] all = [.. atlas.List("", typeof(Sprite)).Where(static p => p.StartsWith(Stars, StringComparison.Ordinal)).Order()];
            // A picture counts as a sign if it has a matching mark: "stars-x" needs
            // "stars-mark-x". The mark itself does not qualify without a "stars-mark-mark-x", so
            // it ends up among the icons below.
            string[] signs = [.. all.Where(p => all.Contains(p.Replace(Stars, Marks, StringComparison.Ordinal)))];
            var icons = all.Except(signs).Where(static p =>
                p is not ("stars-sky" or "stars-sky-path" or "stars-moon" or "stars-frame" or "stars-glow"));
            return Ui.Container("Sky", RectLayout.Fill(),
                Ui.Image("stars-sky", RectLayout.Fill()),
                Ui.List(RectLayout.Fill(40, 20, 40, 250), new Vector2(240, 240), new Vector2(14, 14), 0, signs.Select(Sign)),
                Ui.List(RectLayout.Fill(40, 860, 40, 80), new Vector2(62, 62), new Vector2(4, 4), 0,
                    icons.Select(static i => Ui.Image(i, RectLayout.Center(62, 62)))));
        }

        private static SceneObject Sign(string picture) => Ui.Container(picture, RectLayout.Center(240, 240),
            Ui.Image("stars-frame", RectLayout.Fill()), Ui.Image(picture, RectLayout.Fill(26, 26, 26, 26)));

        /// <summary>The door in the oak and the balloon of the post, each in all its states.</summary>
        private static SceneObject Doors() => Ui.Container("Doors", RectLayout.Fill(),
            Ui.Row(RectLayout.Row(1, 440, -20), 20, _door.Select(static s =>
                OakDoor.Compose(RectLayout.Center(400, 433)).With(new PlayClipOnEnable(s)))),
            Ui.Row(RectLayout.Row(0, 480, 90), 20, _balloon.Select(static s =>
                Ui.Container(s, RectLayout.Center(352, 440), Small(BalloonScenery.Compose().With(new PlayClipOnEnable(s)))))));

        /// <summary>
        /// Changes the object it is given and returns it, so that the call can stand inside an
        /// expression.
        /// </summary>
        private static SceneObject Small(SceneObject sceneObject)
        {
            sceneObject.Transform.Scale = new Vector2(0.8f);
            return sceneObject;
        }

        private static SceneObject Games() => Ui.Container("Games", RectLayout.Fill(),
            Ui.Row(RectLayout.Row(1, 512, -20), 30, _games.Select(static g => Ui.Image(g, RectLayout.Center(512, 512)))),
            Ui.Row(RectLayout.Row(0, 360, 100), 20,
                BalloonScenery.Village(false, RectLayout.Center(320, 144)), BalloonScenery.Village(true, RectLayout.Center(320, 144)),
                CinemaScenery.Small(asleep: false), CinemaScenery.Small(asleep: true)));

        /// <summary>Shows the village's light of a period of the day.</summary>
        /// <param name="lamps">Brightness of the lamps, from 0 to 1.</param>
        private void Shine(HourDayType type, float lamps)
        {
            var period = DayNightData.Find(type);
            (Lights.World.Tint, Lights.Lamps.Tint) = (period.lightColor, period.buildingsLightColor);
            // Must follow the assignment above, because it reads the new world tint; earlier, it
            // would colour the ground for the previous period.
            _camera.Background = Ground.Green * Lights.World.Tint;
            Glows.Lamps.Tint = Color.White with { A = lamps };
        }

        /// <summary>
        /// Searches only below _moments, which Show leaves empty, so a tap does nothing while
        /// another page is shown.
        /// </summary>
        private void Tap() => _moments.GetBelow<MomentView>().ToList().ForEach(static m => m.AnswerTap());

        private void Turn(int first)
        {
            // Going past the last row returns to the start: with 20 rows, Next goes to 8, 16 and
            // then 0. An empty table also gives 0 and an empty page.
            _first = first < _rows.Count ? first : 0;
            Clear();
            foreach (var (i, row) in _rows.Skip(_first).Take(PerPage).Index())
            {
                var (column, line, name) = (i % Columns, i / Columns, row.Text("name"));
                var place = RectLayout.At(0, 1, 470, 30, 12 + column * 480, -8 - line * 500);
                _names.Children.Add(Ui.Text(name, place, 20, align: TextAlign.Left));
                _moments.Children.Add(new SceneObject(name)
                {
                    Position = new Vector2((column - 1.5f) * 2.15f, 0.35f - line * 2.1f),
                    Components = { new MomentView { Moment = name, Actor = new Figure { Drawing = "figure-hedgehog" } } },
                });
            }
        }
    }
}
