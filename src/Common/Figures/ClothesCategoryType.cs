namespace Fernhallow;

/// <summary>The part of a figure that a piece of clothing covers. The names are stored in saves.</summary>
public enum ClothesCategoryType
{
    Body_Clothes2,
    L_Arm_Clothes1,
    R_Arm_Clothes1,
    Pants_Clothes1,
    L_Leg_Clothes1,
    R_Leg_Clothes1,
    Head_Accesory1,
    Eyes1,
}
