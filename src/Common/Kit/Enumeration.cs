using System.Reflection;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Base of enumerations whose members are objects, declared as public static read-only fields of the derived class. A save or a data asset
/// may store only the ID; the name then comes from the declared member. Reading a record returns the declared member itself.
/// </summary>
public abstract class Enumeration : IComparable, IRecordMember
{
    /// <summary>Finds the public static fields that a class declares itself. Inherited fields are no members.</summary>
    private const BindingFlags FieldFlags = BindingFlags.DeclaredOnly | BindingFlags.Static | BindingFlags.Public;

    [Saved] private string name;
    [Saved] private int id;

    protected Enumeration(int id, string name)
    {
        this.id = id;
        this.name = name;
    }

    public abstract Type Type { get; }

    public string Name
    {
        get
        {
            if (string.IsNullOrEmpty(name) && GetMemberByID(Type, id) is { } member && !ReferenceEquals(member, this)) name = member.Name;
            return name;
        }
        set => name = value;
    }

    public int ID { get => id; set => id = value; }

    /// <summary>Returns the members of a class in the order of their declaration.</summary>
    public static Enumeration[] GetMerbersOf(Type type) =>
        [.. type.GetFields(FieldFlags).OrderBy(static f => f.MetadataToken).Select(static f => f.GetValue(null)).OfType<Enumeration>()];

    public static T[] GetMerbersOf<T>() where T : Enumeration => [.. GetMerbersOf(typeof(T)).Cast<T>()];

    public static Enumeration? GetMemberByID(Type type, int id) => Array.Find(GetMerbersOf(type), m => m.id == id);

    public static T? GetMemberByID<T>(int id) where T : Enumeration => (T?)GetMemberByID(typeof(T), id);

    public static Enumeration? GetMemberByName(Type type, string name) => Array.Find(GetMerbersOf(type), m => m.Name == name);

    public static T? GetMemberByName<T>(string name) where T : Enumeration => (T?)GetMemberByName(typeof(T), name);

    /// <summary>
    /// Returns the enumerations nested in this class. There are none, since each enumeration is declared beside the feature that uses it.
    /// </summary>
    public static Type[] GetAllDefinitions() =>
        [.. typeof(Enumeration).GetNestedTypes().Where(static t => t.IsSubclassOf(typeof(Enumeration)))];

    /// <summary>
    /// Returns the member with the stored ID, or null. The member may be declared by the field's type or by a class derived from this type.
    /// </summary>
    public static object? FromRecord(Type declared, JsonElement record)
    {
        if (!record.TryGetProperty(nameof(id), out var stored) || !stored.TryGetInt32(out var wanted)) return null;
        var called = record.TryGetProperty(nameof(name), out var text) ? text.ToString() : "";
        var members = declared.Assembly.GetTypes().Where(t => declared.IsAssignableFrom(t) && !t.ContainsGenericParameters)
            .SelectMany(GetMerbersOf).Where(m => m.id == wanted).ToList();
        return members.Find(m => m.Name == called) ?? members.FirstOrDefault();
    }

    public static bool operator ==(Enumeration? a, Enumeration? b) => ReferenceEquals(a, b) || (a is not null && a.Equals(b));

    public static bool operator !=(Enumeration? a, Enumeration? b) => !(a == b);

    public override bool Equals(object? obj) => obj is Enumeration other && other.GetType() == GetType() && other.id == id;

    public override int GetHashCode() => (Type?.GetHashCode() ?? 0) ^ unchecked(id * 397);

    public override string ToString() => $"{Type.FullName}, ID: {id}, Name: {Name}";

    public int CompareTo(object? obj) =>
        obj is Enumeration other ? id.CompareTo(other.id)
            : throw new ArgumentException("Only enumeration members can be compared.", nameof(obj));
}
