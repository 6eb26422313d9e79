namespace Fernhallow;

/// <summary>A named group of saved variables.</summary>
public sealed class Collection : IComparable<Collection>
{
    public string nameCollection = "";
    public string description = "";

    private readonly Dictionary<string, Guid> VarsID = [];
    private readonly List<Guid> Vars = [];

    public Collection() { }

    public Collection(string name, IEnumerable<VariableBase>? AllVars = null)
    {
        nameCollection = name;
        AddVarsID(AllVars);
    }

    public string NameCollection => nameCollection;

    public string Description => description;

    public void AddVarsID(IEnumerable<VariableBase>? ToAdd)
    {
        foreach (var variable in ToAdd ?? [])
        {
            VarsID.Add(variable.nameVariable, variable.IdVariable);
            Vars.Add(variable.IdVariable);
        }
    }

    /// <summary>Adds a variable. If two variables have the same name, a search by name finds the first one.</summary>
    public void AddVarID(VariableBase ToAdd)
    {
        VarsID.TryAdd(ToAdd.nameVariable, ToAdd.IdVariable);
        if (!Vars.Contains(ToAdd.IdVariable)) Vars.Add(ToAdd.IdVariable);
    }

    /// <summary>Returns the id of a variable. The id is empty if there is no such variable.</summary>
    public Guid GetVariableID(string variableName) =>
        string.IsNullOrEmpty(variableName) ? Guid.Empty : VarsID.GetValueOrDefault(variableName);

    public VariableBase? GetVariable(string variableName) =>
        VarsID.TryGetValue(variableName, out var id) ? SaveManager.SaveScritableFile.GetVariable(id) : null;

    public VariableBase? GetVariable(Guid variableId) =>
        Vars.Contains(variableId) ? SaveManager.SaveScritableFile.GetVariable(variableId) : null;

    public List<VariableBase?> GetListVariables() => [.. Vars.Select(static id => SaveManager.SaveScritableFile.GetVariable(id))];

    public List<VariableBase?> GetVariables() => GetListVariables();

    public bool ContainVariable(Guid id) => Vars.Contains(id);

    public bool ContainVariable(string name) => VarsID.ContainsKey(name);

    public bool ContainVariable(VariableBase variable) => Vars.Contains(variable.IdVariable);

    public bool IsEditable() => nameCollection != SaveManager.idToDelete
        && GetListVariables().TrueForAll(static v => v?.owner == VarOwner.SaveManagerGUI);

    internal void Clear()
    {
        VarsID.Clear();
        Vars.Clear();
    }

    public int CompareTo(Collection? other) => string.CompareOrdinal(nameCollection, other?.nameCollection);

    public override bool Equals(object? obj) => obj is Collection other && other.nameCollection == nameCollection;

    public override int GetHashCode() => nameCollection.GetHashCode(StringComparison.Ordinal);
}

/// <summary>All collections of saved variables, found by name.</summary>
public sealed class CollectionController
{
    private readonly Dictionary<string, int> CollectionsNames = [];

    public List<Collection> Collections { get; } = [];

    public int GetCollectionListID(string collectionName) => CollectionsNames.GetValueOrDefault(collectionName, -1);

    public Collection? GetCollection(string collectionName) =>
        CollectionsNames.TryGetValue(collectionName, out var at) ? Collections[at] : FindUncached(collectionName);

    public bool CollectionExist(string collectionName) => GetCollection(collectionName) != null;

    public void ReindexColection(Collection? collection, int index)
    {
        if (collection != null) CollectionsNames.Add(collection.nameCollection, index);
    }

    internal void ClearNames() => CollectionsNames.Clear();

    /// <summary>
    /// Searches for a collection by name. This is a separate method, because its lambda allocates memory. In the calling method, each
    /// access to a variable would allocate this memory, even if no search is needed.
    /// </summary>
    private Collection? FindUncached(string name) => Collections.Find(c => c.nameCollection == name);
}
