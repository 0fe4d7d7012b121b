/*
 * Which way a list is sorted; Desc is the default value.
 */
namespace Quorvane.Zandrove.Marketplace;

public enum OrderDirection
{
    Desc = 0,
    Asc = 1,
}
