namespace Fernhallow;

/// <summary>
/// Downloads a new list for <see cref="CrossPromotionState"/> when the old one has expired. The object stays when the scene changes.
/// </summary>
public sealed class ZeltCrossActions : Component
{
    public static ZeltCrossActions? instance => Scenes.The<ZeltCrossActions>();

    public ZeltCrossInterstatial? _hInsertitial { get; init; }
    public bool downloadWhenStale { get; init; } = true;

    /// <summary>Name of this game in the list.</summary>
    public string GameName
    {
        get
        {
            if (_hInsertitial == null) Log.Warning("CrossInstertitial was not Assigned.");
            return _hInsertitial?.gameName ?? "";
        }
    }

    public static void GetGames() =>
        HttpRequestCore.Instance?.HTTPPOST(CrossPromotionState.URL, new Dictionary<string, string>(), static answer =>
        {
            if (answer.IsDone) CrossPromotionState.SuccesfullCall(answer.Text);
            else CrossPromotionState.FailedCall(answer.Error);
        });

    protected override void OnCreated() => Owner.KeepAcrossScenes();

    protected override void OnStarted()
    {
        if (downloadWhenStale && CrossPromotionState.games == null) GetGames();
        else Run(RaiseCacheFoundLater());
    }

    private static IEnumerator<Wait> RaiseCacheFoundLater()
    {
        yield return Wait.Seconds(0.2f);
        CrossPromotionState.OnCacheFound();
    }
}
