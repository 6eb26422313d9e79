namespace Fernhallow.Tests;

/// <summary>
/// Who stands before a good part of another moment, within it, or before who speaks there, has its line in the table of views: the two
/// never come together, whatever their hours: who came by day often stays for the evening. What only touches may.
/// </summary>
public sealed class MomentOverlaps : IContentCheck
{
    private const float GoodPart = 0.2f;

    /// <summary>Too much already where one stands within the other: hardly a step behind it.</summary>
    private const float SmallPart = 0.15f;

    private const float HardlyAStep = 0.5f;

    /// <summary>How near to each other the points lie at which they are looked at.</summary>
    private const float Step = 0.05f;

    private static readonly RectF _somebody = new(new Vector2(-0.6f, 0), new Vector2(0.6f, 1.4f));

    public IEnumerable<string> FindErrors()
    {
        var all = TableFile.Read("activities").Where(static r => MomentView.Exists(r.Text("name"))).Select(ViewOf).ToArray();
        var found = all.SelectMany(front => all.Where(back => IsHidden(back, front)).Select(back => (front.Drawing, back.Drawing)))
            .ToHashSet();
        var known = TableFile.Read("moment-views")
            .SelectMany(static r => r.Text("hides").Split(' ').Select(back => (r.Text("drawing"), back))).ToHashSet();
        foreach (var (front, back) in found.Except(known)) yield return $"{Line(front)}: {front} hides {back}, and the table has to say so";
        foreach (var (front, back) in known.Except(found)) yield return $"{Line(front)}: {front} doesn't hide {back}";

        static string Line(string drawing) => SourceFiles.Line("moment-views.csv", drawing);
    }

    private static bool IsHidden(View back, View front)
    {
        if (back.Foot == front.Foot || (back.InTheSky && !front.InTheSky)) return false;
        var isOver = front.InTheSky && !back.InTheSky;
        var isWithin = front.InTheSky == back.InTheSky && back.Foot.Y - front.Foot.Y < HardlyAStep;
        return (Covers(back.Points, isWithin ? SmallPart : GoodPart) && (isOver || front.Foot.Y < back.Foot.Y))
            || (Covers(back.Speaker, GoodPart) && (isOver || front.Foot.Y < back.SpeakersFoot));

        bool Covers(Vector2[] points, float part) =>
            points.Length > 0 && points.Count(p => IsDrawn(front.Parts, p - front.Foot)) >= part * points.Length;
    }

    private static View ViewOf(TableRow activity)
    {
        var (name, foot) = (activity.Text("name"), new Vector2(activity.Float("x"), activity.Float("y")));
        var row = TableFile.Read("moments").First(r => r.Text("name") == name);
        Sprite[] parts = [.. Sprites.Parts(row.Text("drawing")).Where(static p => !p.Name.Contains("/shadow", StringComparison.Ordinal)
            && !p.Name.Contains("/light-", StringComparison.Ordinal))];
        var feet = foot + new Vector2(row.Float("actorX"), row.Float("actorY"));
        return new View(row.Text("drawing"), foot, row.Text("inTheSky") == "TRUE", parts, PointsOf(parts, MomentView.BoundsOf(name), foot),
            row.Text("actorClip").Length > 0 ? Speaker(name, feet, row.Text("actorLooksLeft") == "TRUE") : [], feet.Y);
    }

    private static Vector2[] Speaker(string moment, Vector2 feet, bool looksLeft)
    {
        var talk = NActivityDatabase.GetActivityByName(moment) as NCharacterActivityData;
        if (talk == null || MomentView.ActorOf(talk) is not { } self) return [];
        return PointsOf(Sprites.Parts(self.Figure), _somebody, feet, new Vector2(looksLeft ? -1 : 1, 1) / self.Size);
    }

    private static Vector2[] PointsOf(IReadOnlyList<Sprite> parts, RectF box, Vector2 foot, Vector2? turn = null)
    {
        var points = new List<Vector2>();
        for (var y = box.Min.Y; y < box.Max.Y; y += Step)
        {
            for (var x = box.Min.X; x < box.Max.X; x += Step)
            {
                if (IsDrawn(parts, new Vector2(x, y) * (turn ?? Vector2.One))) points.Add(foot + new Vector2(x, y));
            }
        }
        return [.. points];
    }

    private static bool IsDrawn(IReadOnlyList<Sprite> parts, Vector2 point) => parts.Any(p => p.IsOpaqueAt(point * p.PixelsPerUnit));

    private sealed record View(
        string Drawing, Vector2 Foot, bool InTheSky, Sprite[] Parts, Vector2[] Points, Vector2[] Speaker, float SpeakersFoot);
}
