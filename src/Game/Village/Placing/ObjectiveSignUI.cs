/*
 * Shows one goal at a time: the first task building, in list order, that does not stand in the
 * village yet. It stays hidden until the scene is ready and the tutorial is over, and then follows
 * two events. A change of coins updates the bar and the mission shown, and placing the current
 * building moves on to the next.
 */
namespace Fernhallow.Village;

/// <summary>Names the next workshop to build, and how much of its price has been saved up.</summary>
public sealed class ObjectiveSignUI : Component, ILocalize
{
    private List<BuildingData> taskBuildingsData = [];
    private BuildingData? _CurrentBuilding;

    public required SceneObject _ObjectiveSignObject { get; init; }
    public required SceneObject _CoinsMissionObject { get; init; }
    public required SceneObject _BuildingMissionObject { get; init; }
    public required Label _CoinObjectiveText { get; init; }
    public required Label _BuildingObjectiveText { get; init; }
    public required Slider _FillImage { get; init; }

    /// <summary>The picture of the building, in both states.</summary>
    public Image? Icon { get; init; }

    private static CurrencyData Currency => CurrencyManager.Data;

    public void OnLocalize()
    {
        if (_CurrentBuilding is not { } building) return;
        _BuildingObjectiveText.Text = Localization.Get(building.BuildingName);
        _CoinObjectiveText.Text = Numbers.Of(building.Price);
    }

    protected override void OnStarted()
    {
        _ObjectiveSignObject.Active = false;
        Localization.Instance.AddOnLocalizeEvent(this);
        // One wait inside the other: both must be done, in whichever order they end, before Begin
        // looks up placed buildings.
        MainSceneController.Instance?.Ready.WhenDone(this, () => FernhallowTutorialController.Instance.Finished.WhenDone(this, Begin));
    }

    private void Begin()
    {
        _ObjectiveSignObject.Active = true;
        // also when it can be paid: coins may go for something else
        Listen(Currency, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        taskBuildingsData = AssetReferencesManager.Instance.GetBuildingsData(BuildingCategoriesKeys.TaskBuildingKey);
        GetNextBuildingToBuy();
    }

    private void GetNextBuildingToBuy()
    {
        _CurrentBuilding = taskBuildingsData.Find(b => !MainSceneController.Instance.GetPlacedBuildingById(b.ID, out _));
        // With all task buildings placed the sign goes away, and the empty _CurrentBuilding makes
        // later coin and language changes return early.
        if (_CurrentBuilding == null) _ObjectiveSignObject.Active = false;
        else SetObjectiveState(_CurrentBuilding);
    }

    private void SetObjectiveState(BuildingData building)
    {
        Icon?.Picture = building.BuyIcon;
        // Called by hand, because a new goal must show its state without waiting for the next
        // change of coins.
        OnCoinsUpdated(Currency.Coins);
    }

    private void OnCoinsUpdated(int coins)
    {
        if (_CurrentBuilding is not { } building) return;
        _BuildingMissionObject.Active = coins >= building.Price;
        _CoinsMissionObject.Active = !_BuildingMissionObject.Active;
        // At a price of 200, 50 coins fill a quarter and 250 are held at 1. The Max keeps a price
        // of 0 from dividing by zero.
        _FillImage.Value = Math.Clamp((float)coins / Math.Max(building.Price, 1), 0, 1);
        OnLocalize();
    }

    private void OnBuildingPlaced(BuildingObject placed, PlacingType placingType)
    {
        // Other buildings don't change the goal, even if they are task buildings further down the
        // list.
        if (placed.MySaveData.DataId == _CurrentBuilding?.ID) GetNextBuildingToBuy();
    }
}
