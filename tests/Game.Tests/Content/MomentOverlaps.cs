namespace Fernhallow.Tests;

/// <summary>
/// Checks the table with the pairs of moments that never appear together. A pair must be in this table if one moment hides the other
/// moment's speaker or a large part of the other moment. This also applies to moments with different hours, because a moment of the day can
/// stay until the evening.
/// </summary>
public sealed class MomentOverlaps : IContentCheck
{
    private const float MaxHiddenPart = 0.2f;

    /// <summary>
    /// Limit for two moments that stand close together, see <see cref="WithinDistance"/>. If a larger part of the rear moment is covered,
    /// it counts as hidden.
    /// </summary>
    private const float MaxHiddenPartWithin = 0.15f;

    private const float WithinDistance = 0.5f;

    /// <summary>Distance between the points at which two moments are compared, in units of the world.</summary>
    private const float Step = 0.05f;

    private static readonly RectF _speakerBounds = new(new Vector2(-0.6f, 0), new Vector2(0.6f, 1.4f));

    public IEnumerable<string> FindErrors()
    {
        var all = TableFile.Read("activities").Where(static r => MomentView.Exists(r.Text("name"))).Select(ViewOf).ToArray();
        var found = all.SelectMany(front => all.Where(back => IsHidden(back, front)).Select(back => (front.Drawing, back.Drawing)))
            .ToHashSet();
        var known = TableFile.Read("moment-views")
            .SelectMany(static r => r.Text("hides").Split(' ').Select(back => (r.Text("drawing"), back))).ToHashSet();
        foreach (var (front, back) in found.Except(known)) yield return $"{Line(front)}: {front} hides {back}; add it to \"hides\"";
        foreach (var (front, back) in known.Except(found)) yield return $"{Line(front)}: {front} doesn't hide {back}";

        static string Line(string drawing) => SourceFiles.Line("moment-views.csv", drawing);
    }

    private static bool IsHidden(View back, View front)
    {
        if (back.Foot == front.Foot || (back.InTheSky && !front.InTheSky)) return false;
        var isOver = front.InTheSky && !back.InTheSky;
        var isWithin = front.InTheSky == back.InTheSky && back.Foot.Y - front.Foot.Y < WithinDistance;
        return (Covers(back.Points, isWithin ? MaxHiddenPartWithin : MaxHiddenPart) && (isOver || front.Foot.Y < back.Foot.Y))
            || (Covers(back.Speaker, MaxHiddenPart) && (isOver || front.Foot.Y < back.SpeakersFoot));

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
        if (talk == null || MomentView.ActorOf(talk) is not { } actor) return [];
        return PointsOf(Sprites.Parts(actor.Figure), _speakerBounds, feet, new Vector2(looksLeft ? -1 : 1, 1) / actor.Size);
    }

    private static Vector2[] PointsOf(IReadOnlyList<Sprite> parts, RectF bounds, Vector2 foot, Vector2? scale = null)
    {
        var points = new List<Vector2>();
        for (var y = bounds.Min.Y; y < bounds.Max.Y; y += Step)
        {
            for (var x = bounds.Min.X; x < bounds.Max.X; x += Step)
            {
                if (IsDrawn(parts, new Vector2(x, y) * (scale ?? Vector2.One))) points.Add(foot + new Vector2(x, y));
            }
        }
        return [.. points];
    }

    private static bool IsDrawn(IReadOnlyList<Sprite> parts, Vector2 point) => parts.Any(p => p.IsOpaqueAt(point * p.PixelsPerUnit));

    private sealed record View(
        string Drawing, Vector2 Foot, bool InTheSky, Sprite[] Parts, Vector2[] Points, Vector2[] Speaker, float SpeakersFoot);
}
