namespace Fernhallow;

/// <summary>
/// Draws lines over everything for one frame. Points are pixels from the top left corner of the screen, with y downwards. They are the
/// corners of pixels, so a thin line fills the pixels below its points. A method that takes a rectangle draws only the diagonal from the
/// top left corner of the rectangle.
/// </summary>
public static class Drawing
{
    private static readonly List<(Vector2 From, Vector2 To, Color Color, float Width, int Frame)> _lines = [];
    private static SceneObject? _view;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _lines.Clear();
        _view = null;
    });

    public static void DrawLine(RectF rect) => DrawLine(rect, Color.White);

    public static void DrawLine(RectF rect, Color color) => DrawLine(rect, color, 1);

    public static void DrawLine(RectF rect, float width) => DrawLine(rect, Color.White, width);

    public static void DrawLine(RectF rect, Color color, float width) => DrawLine(rect.Min, rect.Max, color, width);

    public static void DrawLine(Vector2 pointA, Vector2 pointB) => DrawLine(pointA, pointB, Color.White);

    public static void DrawLine(Vector2 pointA, Vector2 pointB, Color color) => DrawLine(pointA, pointB, color, 1);

    public static void DrawLine(Vector2 pointA, Vector2 pointB, float width) => DrawLine(pointA, pointB, Color.White, width);

    public static void DrawLine(Vector2 pointA, Vector2 pointB, Color color, float width)
    {
        _lines.RemoveAll(static line => line.Frame < Time.Frame);
        _lines.Add((pointA, pointB, color, width, Time.Frame));
        if (_view.Alive()) return;
        var view = new View { SortingLayer = SortingLayers.Names[^1], Order = int.MaxValue };
        _view = Scenes.Add(new SceneObject("Drawn lines") { Components = { view } });
        _view.KeepAcrossScenes();
    }

    private sealed class View : Renderer
    {
        protected override bool IsOverlay => true;

        public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
        {
            foreach (var (from, to, color, width, frame) in _lines)
            {
                if (frame != Time.Frame) continue;
                var direction = to == from ? Vector2.UnitX : Vector2.Normalize(to - from);
                var shift = new Vector2(-direction.Y, direction.X) / 2;
                DebugLinesView.Line(painter, worldToPixels, FromBottom(from + shift), FromBottom(to + shift), color, width);
            }

            Vector2 FromBottom(Vector2 point) => point with { Y = painter.Size.Y - point.Y };
        }
    }
}
