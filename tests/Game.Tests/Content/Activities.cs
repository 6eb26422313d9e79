/*
 * Compares the tables "activities" and "moments" with the loaded activities, the map and the
 * clips, and yields a text with the place for each error. FindErrors makes three passes: over the
 * loaded activities, for hours, ids, camera and dialogues; over the moments on the ground, for
 * workshops and speakers; and over the rows of activities, for posts in front and clips. The
 * passes run lazily, while the caller enumerates. The last two report a name that the other table
 * lacks and skip the rest of that row.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Checks that every moment can appear. Each moment needs hours, an id of its own, a dialogue, clips, and a place inside the village.
/// Neither the moment nor its speaker may hide a neighbour at work.
/// </summary>
public sealed class Activities : IContentCheck
{
    /// <summary>Area, relative to the foot of an object, in which the object hides a neighbour's feet.</summary>
    private static readonly RectF _coveredFeet = new(new Vector2(-0.4f, 0), new Vector2(0.4f, 0.5f));

    /// <summary>Area, relative to the speaker's feet, in which a post would hide the speaker's face.</summary>
    private static readonly RectF _hidingPosts = new(new Vector2(-0.22f, -0.6f), new Vector2(0.22f, -0.001f));

    /// <summary>Horizontal distance from the moment above which the speaker must look towards it.</summary>
    private const float MinDistanceToLook = 0.3f;

    public IEnumerable<string> FindErrors()
    {
        // A lookup accepts names that occur twice and returns an empty group for an unknown name,
        // so the fallback to ToString below works.
        var places = TableFile.Read("activities").ToLookup(static r => r.Text("name"), static r => r.SourceLocation);
        foreach (var activity in NActivityDatabase.GetAllActivities())
        {
            var place = places[activity.dataName].LastOrDefault() ?? activity.ToString();
            if (activity.exclusions.timeInterval.intervals.Count == 0) yield return $"{place}: without hours it never appears";
            // Searching by id must lead back to the same activity. Any other result means that the
            // id doesn't identify it.
            if (NActivityDatabase.GetActivityById(activity.id) != activity)
                yield return $"{place}: its id is in use already, or belongs to another scene";
            // "is var" matches anything and only names the bounds. Two opposite corners inside the
            // visible rectangle prove that the whole moment is inside.
            if (activity.scene!.id == 0 && activity.ActivityController != null && VillageMoments.BoundsOf(activity) is var bounds
                && !(VillageMap.VisibleBounds.Contains(bounds.Min) && VillageMap.VisibleBounds.Contains(bounds.Max)))
                yield return $"{place}: the camera can't show all of it";
            if (activity is NCharacterActivityData talk && FlowchartAssetRecord.GetFlowcharts().All(f => f.Owner.Name != talk.flowchartId))
                yield return $"{place}: there is no dialogue \"{talk.flowchartId}\"";
        }
        if (Glades.WouldTreeHideGlade(VillageTree.Place)) yield return "VillageTree.cs: the tree hides a moment";
        // Points half a cell from the centre of each plot, computed once because IsBeforeWorkshop
        // compares them with every foot.
        Vector2[] fronts = [.. VillageMap.Cells.Plots.Select(static p => IsoGrid.Center(p.x, p.y) + IsoGrid.ToWorld(0, -0.5f))];
        foreach (var row in TableFile.Read("moments").Where(static r => r.Text("inTheSky") != "TRUE"))
        {
            if (NActivityDatabase.GetActivityByName(row.Text("name")) is not { } moment)
            {
                yield return $"{row.SourceLocation}: activities.csv has no line for \"{row.Text("name")}\"";
                continue;
            }
            var foot = VillageMoments.PositionOf(moment);
            if (IsBeforeWorkshop(foot)) yield return $"{row.SourceLocation}: the moment stands in front of a workshop";
            var actor = moment is NCharacterActivityData dialogueMoment ? MomentView.ActorOf(dialogueMoment) : null;
            // An empty clip means that no speaker is drawn, so the columns with its position and
            // direction don't matter.
            if (row.Text("actorClip").Length == 0)
            {
                if (actor != null) yield return $"{row.SourceLocation}: without an \"actorClip\", {actor.ID} never appears there to speak";
                continue;
            }
            if (actor == null) yield return $"{row.SourceLocation}: \"actorClip\" needs a neighbour, but activities.csv names no speaker";
            // The table gives the speaker's place as an offset from the foot of the moment.
            var feet = foot + new Vector2(row.Float("actorX"), row.Float("actorY"));
            // Compares two conditions: looking left, and standing to the right of the moment. With
            // actorX 0.5 the speaker must look left, with -0.5 it must not, and with 0.3 or less
            // to either side both are fine.
            if (MathF.Abs(row.Float("actorX")) > MinDistanceToLook && row.Text("actorLooksLeft") == "TRUE" != row.Float("actorX") > 0)
                yield return $"{row.SourceLocation}: actorLooksLeft: the speaker turns its back to the moment";
            if (IsBeforeWorkshop(feet)) yield return $"{row.SourceLocation}: the speaker stands in front of a workshop";
            // A smaller Y is nearer to the viewer. A post 0.3 below the feet and 0.1 to the side
            // hides the face, but one at the same height doesn't.
            if (Clearing.Things.Any(t => t.Drawing.EndsWith("post", StringComparison.Ordinal) && _hidingPosts.Contains(t.Foot - feet)))
                yield return $"{row.SourceLocation}: the speaker stands behind a post";
        }
        var clips = Resources.Load<AnimationMachine>("Animations/Moments")!;
        foreach (var row in TableFile.Read("activities"))
        {
            // Must come before BoundsOf and First below, which need the row in moments.
            if (!MomentView.Exists(row.Text("name")))
            {
                yield return $"{row.SourceLocation}: moments.csv has no line for \"{row.Text("name")}\"";
                continue;
            }
            var (foot, bounds) = (new Vector2(row.Float("x"), row.Float("y")), MomentView.BoundsOf(row.Text("name")));
            foreach (
                var (post, at) in Clearing.Things.Where(t => t.Drawing.EndsWith("post", StringComparison.Ordinal) && t.Foot.Y < foot.Y))
            {
                // The top of the post, 0.8 above its foot, measured from the moment's foot like
                // the bounds. If the bounds begin at 0, a post 0.5 lower reaches 0.3 and is an
                // error, while one 0.75 lower reaches 0.05 and stays within the tolerance of 0.1.
                var head = at + new Vector2(0, 0.8f) - foot;
                if (head.X > bounds.Min.X && head.X < bounds.Max.X && head.Y > bounds.Min.Y + 0.1f)
                    yield return $"{row.SourceLocation}: a {post} stands in front of it";
            }
            var name = row.Text("name");
            var drawing = TableFile.Read("moments").First(r => r.Text("name") == name).Text("drawing");
            // Names that a track may begin with: the empty path, "Glow", which needs no group in
            // the drawing, and the drawing's parts without the text up to the first slash. A name
            // without a slash stays whole, because IndexOf returns -1.
            string[] parts = ["", "Glow", .. Sprites.Parts(drawing).Select(static p => p.Name[(p.Name.IndexOf('/') + 1)..])];
            // A "Sight" needs only the clip with its own name; the other kinds also need one for
            // the tap.
            foreach (var clip in row.Text("kind") == "Sight" ? [name] : (string[])[name, MomentView.TapClipOf(name)])
            {
                if (clips.Find(clip) is not { } state) yield return $"{row.SourceLocation}: there is no clip \"{clip}\" in Moments.txt";
                else
                {
                    foreach (var part in state.Clip.Tracks.Select(static t => t.Path.Split('/')[0]).Distinct().Except(parts))
                        yield return $"{SourceFiles.Line("Moments.txt", "state " + clip)}: {drawing}.svg has no group \"{part}\"";
                }
            }
        }

        // True if a workshop's front lies up to 0.4 to the side of the foot and up to 0.5 above
        // it.
        bool IsBeforeWorkshop(Vector2 foot) => Array.Exists(fronts, f => _coveredFeet.Contains(f - foot));
    }
}
