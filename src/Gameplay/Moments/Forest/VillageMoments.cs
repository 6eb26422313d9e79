namespace Fernhallow;

/// <summary>The village's own scene, number 0: its activities stand in content/tables/activities.csv.</summary>
internal static class VillageMoments
{
    private static readonly Dictionary<string, Vector2> _positions = [];

    /// <summary>Who stands before whom, as the table of views says for their drawings.</summary>
    private static readonly HashSet<(string Front, string Back)> _hidden = [];

    /// <summary>What an activity does when it is tapped.</summary>
    private enum Kind
    {
        /// <summary>Tells the dialogue of its name.</summary>
        Talk,

        /// <summary>Nothing: it is only looked at.</summary>
        Sight,

        /// <summary>Pays for watching a film.</summary>
        Ad,
    }

    internal static NSceneData Read() => Read(TableFile.Read("activities"));

    internal static NSceneData Read(IReadOnlyList<TableRow> rows)
    {
        var activities = rows.Select(Read).ToArray();
        foreach (var (i, row) in rows.Index()) MomentRules.Link(row, activities[i], activities);
        return new NBasicSceneData
        {
            id = 0,
            dataName = "Village",
            activities = activities,
            runtimeData = new NSceneRuntimeData { guid = "47323f75-4c98-54d4-a2b5-d3fb95024623" },
        };
    }

    /// <summary>Makes known what stands in the village for each activity.</summary>
    internal static void RegisterTemplates()
    {
        foreach (var row in TableFile.Read("activities"))
        {
            var (id, name, kind, sound) = (row.Int("id"), row.Text("name"), row.EnumValue<Kind>("kind"), row.Text("sound"));
            var at = new Vector2(row.Float("x"), row.Float("y"));
            _positions[name] = at;
            var template = new Template(PathOf(name), () => Compose(NActivityDatabase.GetActivityById(id)!, kind, at, sound));
            // what nobody has drawn yet doesn't appear
            Resources.Register(template.Path, () => MomentView.Exists(name) ? template : null);
        }
        ReadViews();
    }

    /// <summary>Makes known who can't be seen beside whom.</summary>
    private static void ReadViews()
    {
        var byDrawing = TableFile.Read("moments").ToLookup(static r => r.Text("drawing"), static r => r.Text("name"));
        foreach (var row in TableFile.Read("moment-views"))
        {
            foreach (var back in MomentRules.Split(row, "hides").SelectMany(d => byDrawing[d]))
                _hidden.UnionWith(byDrawing[row.Text("drawing")].Select(front => (front, back)));
        }
    }

    internal static Vector2 PositionOf(NActivityData activity) => _positions[activity.dataName];

    /// <summary>Where in the village it is drawn.</summary>
    internal static RectF BoundsOf(NActivityData activity)
    {
        var (at, seen) = (PositionOf(activity), MomentView.VisibleBoundsOf(activity.dataName));
        return new RectF(at + seen.Min, at + seen.Max);
    }

    /// <summary>They share a place, or one stands before a good part of the other, or before who speaks there.</summary>
    internal static bool HideEachOther(NActivityData one, NActivityData other) =>
        _positions.TryGetValue(one.dataName, out var a) && _positions.TryGetValue(other.dataName, out var b)
        && (a == b || _hidden.Contains((one.dataName, other.dataName)) || _hidden.Contains((other.dataName, one.dataName)));

    private static string PathOf(string name) => $"Prefabs/ActivityScenes/Scene (000)/Activities/{name}";

    private static NActivityData Read(TableRow row)
    {
        var (id, name) = (row.Int("id"), row.Text("name"));
        return row.EnumValue<Kind>("kind") switch
        {
            Kind.Talk => new NCharacterActivityData
            {
                id = id, dataName = name, interactable = true, flowchartId = name, exclusions = ReadRules(row),
                characters = [.. MomentRules.Split(row, "speakers").Select(s => FindSpeaker(row, s)).OfType<ZeltCharacter>()],
                activityControllerPrefabPathInResources = PathOf(name),
            },
            Kind.Sight => new NBackgroundActivityData
            { id = id, dataName = name, exclusions = ReadRules(row), activityControllerPrefabPathInResources = PathOf(name) },
            _ => new NBasicActivityData
            {
                id = id, dataName = name, interactable = true,
                exclusions = ReadRules(row), activityControllerPrefabPathInResources = PathOf(name)
            },
        };
    }

    private static NNarrativeActivityExclusions ReadRules(TableRow row) => MomentRules.Read(row, row.EnumValue<Kind>("kind") == Kind.Ad
        ? TimeSpan.FromMinutes(AdCurrencyInteractionController.DefaultCooldownMinutes) : TalePacing.PostponedTime);

    private static ZeltCharacter? FindSpeaker(TableRow row, string name)
    {
        var speaker = Resources.Load<Template>($"{CharactersAssetRecord.CharactersFolder}/{name}")?.Get<ZeltCharacter>();
        if (speaker == null) Log.Error($"{row.SourceLocation}: there is no speaker \"{name}\".");
        return speaker;
    }

    private static SceneObject Compose(NActivityData activity, Kind kind, Vector2 at, string sound)
    {
        NInteractionControllerBase? tap = kind switch
        {
            Kind.Talk => new SnuvelInteractionController(),
            Kind.Ad => new AdCurrencyInteractionController
            { adIdentifier = PlacementKeys.HotAirBallonAD, gemProbability = 0.15f, asksFirst = true },
            _ => null,
        };
        NActivityController controller = kind == Kind.Sight
            ? new NBackgroundActivityController { data = activity } : new NActivityController
            { data = activity, interactionController = tap };
        controller.SetAutoSorting(false); // everything in the village is ordered by its foot
        var thing = new SceneObject(activity.dataName)
        {
            Position = at,
            Components =
            {
                controller, new MomentSound { Sound = sound },
                new LabelPlacement { IsFixed = true, VisibleBounds = MomentView.VisibleBoundsOf(activity.dataName) },
            },
            Children = { new SceneObject("Look") { Components = { new MomentView { Moment = activity.dataName } } } },
        };
        thing.Transform.Depth = at.Y;
        if (tap == null) return thing;
        SpriteRenderer[]? seen = null; // whoever stands behind the string of a kite can be tapped beside it
        return thing.With(tap, new TapArea
        {
            Rect = MomentView.BoundsOf(activity.dataName), Ellipse = true, SpriteRenderers = () =>
                seen ??= [.. thing.GetBelow<SpriteRenderer>()],
        });
    }
}
