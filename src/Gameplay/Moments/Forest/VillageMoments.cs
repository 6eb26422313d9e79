namespace Fernhallow;

/// <summary>The activities of the village, which is scene 0. They are read from content/tables/activities.csv.</summary>
internal static class VillageMoments
{
    private static readonly Dictionary<string, Vector2> _positions = [];

    /// <summary>Pairs of moments of which the first would hide the second, from content/tables/moment-views.csv.</summary>
    private static readonly HashSet<(string Front, string Back)> _hidden = [];

    /// <summary>Reaction of an activity to a tap.</summary>
    private enum Kind
    {
        /// <summary>The dialogue with the activity's name starts.</summary>
        Talk,

        /// <summary>Nothing happens. The activity is only there to look at.</summary>
        Sight,

        /// <summary>The player gets a reward for watching an ad.</summary>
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

    /// <summary>Registers the templates of all activities in the village.</summary>
    internal static void RegisterTemplates()
    {
        foreach (var row in TableFile.Read("activities"))
        {
            var (id, name, kind, sound) = (row.Int("id"), row.Text("name"), row.EnumValue<Kind>("kind"), row.Text("sound"));
            var at = new Vector2(row.Float("x"), row.Float("y"));
            _positions[name] = at;
            var template = new Template(PathOf(name), () => Compose(NActivityDatabase.GetActivityById(id)!, kind, at, sound));
            // an activity without a drawing doesn't appear
            Resources.Register(template.Path, () => MomentView.Exists(name) ? template : null);
        }
        ReadViews();
    }

    /// <summary>Reads which moments can't be shown together.</summary>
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

    /// <summary>Returns the visible bounds of an activity, in world coordinates.</summary>
    internal static RectF BoundsOf(NActivityData activity)
    {
        var (at, bounds) = (PositionOf(activity), MomentView.VisibleBoundsOf(activity.dataName));
        return new RectF(at + bounds.Min, at + bounds.Max);
    }

    /// <summary>
    /// Whether two moments can't be shown together, because they share a place or because one hides a large part of the other or of its
    /// speaker.
    /// </summary>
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
        controller.SetAutoSorting(false); // the village already sorts all objects by their foot, so the moment must not sort its own parts
        var momentObject = new SceneObject(activity.dataName)
        {
            Position = at,
            Components =
            {
                controller, new MomentSound { Sound = sound },
                new LabelPlacement { IsFixed = true, VisibleBounds = MomentView.VisibleBoundsOf(activity.dataName) },
            },
            Children = { new SceneObject("Look") { Components = { new MomentView { Moment = activity.dataName } } } },
        };
        momentObject.Transform.Depth = at.Y;
        if (tap == null) return momentObject;
        // A tap counts only if it hits one of the moment's sprites. So a character behind the string of a kite can be tapped beside the
        // string.
        SpriteRenderer[]? seen = null;
        return momentObject.With(tap, new TapArea
        {
            Rect = MomentView.BoundsOf(activity.dataName), Ellipse = true, SpriteRenderers = () =>
                seen ??= [.. momentObject.GetBelow<SpriteRenderer>()],
        });
    }
}
